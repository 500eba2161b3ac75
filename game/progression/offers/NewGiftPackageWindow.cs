using Parlour.UI.Common;

namespace Parlour
{
    /// <summary>The beginner's offer with the time that is left of it.</summary>
    public sealed class NewGiftPackageWindow : WindowExtend
    {
        public NewGiftPackageWindow() => Modal = true;

        protected override void OnInit()
        {
            base.OnInit();
            CloseOnBack();
            ((UINewGiftPackageFrame)ContentPane!).btnBuy.Click.Add(Close);
            TimeManager.Add(1, ChangedTimeDown, true, this);
            ChangedTimeDown();
        }

        void ChangedTimeDown()
        {
            var left = NewGiftPackageTimeDownTool.ivtGiftExp;
            ((UINewGiftPackageFrame)ContentPane!).timeDown.Text = left > 0 ? NewGiftPackageTimeDownTool.Text(left) : "0:0:0";
            if (left == 0)
                NewGiftPackageTimeDownTool.SetShowState(NewGiftWinShowState.ALREADYSHOW);
        }
    }
}

namespace Parlour.UI.Common
{
    /// <summary>Leads to the beginner's offer from a puzzle, as long as it lasts.</summary>
    public partial class UINewGiftPackageGameingBtn
    {
        protected override void ConstructFromResource()
        {
            base.ConstructFromResource();
            NewGiftPackageTimeDownTool.CountDown(this, timeDown, () => Visible = false);
        }

        protected override void OnDispose()
        {
            base.OnDispose();
            TimeManager.Remove(this);
        }
    }

    /// <summary>Leads to the beginner's offer from the shop, as long as it lasts.</summary>
    public partial class UIBtnNewGiftPackage
    {
        /// <param name="closed">Runs when the offer is over.</param>
        public void InitTimeDowns(Action? closed) => NewGiftPackageTimeDownTool.CountDown(this, TimeDwon, closed);

        protected override void OnDispose()
        {
            TimeManager.Remove(this);
            base.OnDispose();
        }
    }
}
