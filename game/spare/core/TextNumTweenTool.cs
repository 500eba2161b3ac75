namespace Parlour;

/// <summary>Counts a number up or down in a text field, by equal steps.</summary>
public sealed class TextNumTweenTool : IDisposable
{
    TextField? _textField;
    int _frequency, _startNum, _endNum, _currUpdateTime;

    /// <param name="frequency">The number of steps; the last one shows <paramref name="endNum"/> exactly.</param>
    public void SetNumberTween(TextField? textField, int startNum, int endNum, float second, int frequency)
    {
        if (textField == null)
            return;
        StopTime();
        _textField = textField;
        _startNum = startNum;
        _endNum = endNum;
        _frequency = frequency;
        _currUpdateTime = 1;
        textField.Text = startNum.ToString();
        TimeManager.Add(second / frequency, UpdateText, 0, this);
    }

    public void StopTime()
    {
        TimeManager.Remove(this);
        _textField = null;
    }

    public void Dispose() => StopTime();

    void UpdateText()
    {
        if (_textField == null)
            return;
        _textField.Text = ((int)((float)(_endNum - _startNum) / _frequency * _currUpdateTime + _startNum)).ToString();
        if (_currUpdateTime++ < _frequency)
            return;
        _textField.Text = _endNum.ToString();
        StopTime();
    }
}
