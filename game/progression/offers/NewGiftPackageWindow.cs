using Parlour.UI.Common;

namespace Parlour
{
    /// <summary>The beginner's gift with the time for which it waits. Whoever has opened this in time gets it.</summary>
    public sealed class NewGiftPackageWindow : WindowExtend
    {
        public NewGiftPackageWindow() => Modal = true;

        UINewGiftPackageFrame Gift => (UINewGiftPackageFrame)ContentPane!;

        protected override void OnInit()
        {
            base.OnInit();
            CloseOnBack();
            Gift.coins.Text = $"+{NewGiftPackageTimeDownTool.Coins}";
            Gift.btnBuy.Click.Add(Take);
            TimeManager.Add(1, ChangedTimeDown, true, this);
            ChangedTimeDown();
            NewGiftPackageTimeDownTool.Hold();
        }

        void ChangedTimeDown()
        {
            var left = NewGiftPackageTimeDownTool.ivtGiftExp;
            Gift.timeDown.Text = left > 0 ? NewGiftPackageTimeDownTool.Text(left) : "0:0:0";
            if (left == 0)
                NewGiftPackageTimeDownTool.End();
        }

        void Take()
        {
            NewGiftPackageTimeDownTool.End();
            OnCloseBtnClick();
        }

        /// <summary>Closed, it waits for another look; there is none once its time is over.</summary>
        protected override void OnCloseBtnClick()
        {
            var isMine = NewGiftPackageTimeDownTool.Release();
            Close();
            if (isMine)
                Rewards.Show(NewGiftPackageTimeDownTool.Coins, ObtainType.NONE, App.Stage.LetSee);
        }

        /// <summary>Something else may have closed it, such as the way home.</summary>
        protected override void OnDispose()
        {
            if (NewGiftPackageTimeDownTool.Release())
                Rewards.Credit(NewGiftPackageTimeDownTool.Coins);
            base.OnDispose();
        }
    }
}

namespace Parlour.UI.Common
{
    /// <summary>Leads to the beginner's gift from a puzzle, as long as it waits.</summary>
    public partial class UINewGiftPackageGameingBtn
    {
        /// <param name="over">Runs when it waits no more.</param>
        public void ShowTimeDowns(Action over) => NewGiftPackageTimeDownTool.CountDown(this, timeDown, over);

        protected override void OnDispose()
        {
            base.OnDispose();
            TimeManager.Remove(this);
        }
    }

    /// <summary>Leads to the beginner's gift from the shop, as long as it waits.</summary>
    public partial class UIBtnNewGiftPackage
    {
        /// <param name="closed">Runs when it waits no more.</param>
        public void InitTimeDowns(Action? closed) => NewGiftPackageTimeDownTool.CountDown(this, TimeDwon, closed);

        protected override void OnDispose()
        {
            TimeManager.Remove(this);
            base.OnDispose();
        }
    }
}
