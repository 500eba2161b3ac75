using System.Globalization;

namespace Parlour;

/// <summary>
/// Computes an arithmetic expression. Everything but digits, points, brackets and the operators + - * / % ^ is skipped. All
/// operators group from the left; % binds as tightly as ^. Dividing by 0 changes nothing.
/// </summary>
public static class Evaluator
{
    /// The sign, after it was told apart from the subtraction.
    const char Minus = '!';
    const string Operators = "!%^*/+-";

    /// <summary>The value; null when the text has none, or more than one.</summary>
    public static double? Eval(string statement)
    {
        var values = new Stack<double>();
        foreach (var word in BuildingRPN(statement).Split(' ', StringSplitOptions.RemoveEmptyEntries))
        {
            // A bracket that was never closed.
            if (word == "(")
                continue;
            if (!Operators.Contains(word[0]))
            {
                if (!double.TryParse(word, NumberStyles.AllowDecimalPoint | NumberStyles.AllowThousands, CultureInfo.InvariantCulture,
                    out var number))
                    return null;
                values.Push(number);
            }
            else if (!Apply(word[0], values))
                break;
        }

        return values.Count == 1 && double.IsFinite(values.Peek()) ? values.Pop() : null;
    }

    /// <summary>The postfix form, its parts separated by blanks.</summary>
    public static string BuildingRPN(string s)
    {
        var text = string.Concat(s.Where(c => char.IsAsciiDigit(c) || c is ',' or '.' or '(' or ')' || Operators.Contains(c)))
            .ToCharArray();
        for (var i = 0; i < text.Length - 1; i++)
            if (text[i] == '-' && (i == 0 || text[i - 1] == '('))
                text[i] = Minus;

        var output = new System.Text.StringBuilder();
        var waiting = new Stack<char>();
        foreach (var c in text)
            if (c == ')')
            {
                while (waiting.TryPop(out var top) && top != '(')
                    output.Append($" {top} ");
            }
            else if (c == '(' || Operators.Contains(c))
            {
                while (c != '(' && waiting.TryPeek(out var top) && top != '(' && Power(top) >= Power(c))
                    output.Append($" {waiting.Pop()}");
                waiting.Push(c);
                output.Append(' ');
            }
            else
                output.Append(c);

        output.Append(' ');
        foreach (var left in waiting)
            output.Append($"{left} ");
        return output.ToString();
    }

    static int Power(char operation) => operation switch { Minus or '%' or '^' => 3, '*' or '/' => 2, _ => 1 };

    /// <summary>Replaces the operands by the result; false where one is missing, which ends the reading.</summary>
    static bool Apply(char operation, Stack<double> values)
    {
        if (values.Count < (operation == Minus ? 1 : 2))
        {
            if (values.Count == 0)
                values.Push(0);
            return false;
        }

        var right = values.Pop();
        if (operation == Minus)
        {
            values.Push(-right);
            return true;
        }

        var left = values.Pop();
        values.Push(operation switch
        {
            '+' => left + right,
            '-' => left - right,
            '*' => left * right,
            '^' => Math.Pow(left, right),
            _ when right == 0 => left,
            '/' => left / right,
            _ => left % right,
        });

        return true;
    }
}
