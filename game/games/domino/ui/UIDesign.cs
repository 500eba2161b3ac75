/*
 * Runs two lists, one of tables and one of tile sets, through the same code, each backed by its
 * own DominoGoods. A click leads to Change, which either chooses an item that is owned or opens
 * the offer for one that isn't. The offer remembers its item in itemToUnlock; UnlockItem buys that
 * and goes through Change again. Initialize has to come before Prepare, which fills the page
 * whenever it is opened.
 */
using Parlour.Domino;

namespace Parlour.UI.Domino;

/// <summary>The page where the player chooses a table and a tile set, and buys more of them with stars.</summary>
public partial class UIDesign
{
    const float SampleRadius = 16;

    /// <summary>
    /// They do nothing until Initialize sets them, so they can be called without a null check.
    /// </summary>
    Action changed = () => { }, close = () => { };
    (DominoGoods Goods, int Idx) itemToUnlock;

    static DominoShop Shop => DominoShop.inst;

    public void Initialize(Action changed, Action close)
    {
        (this.changed, this.close) = (changed, close);
        btnBack.Click.Add(GoBack);
        unlockContainer.shade.WayBack = btnBack;
        unlockContainer.btnClose.Click.Add(HideUnlockContainer);
        unlockContainer.btnUnlock.Click.Add(UnlockItem);
        unlockContainer.btnUnlock.IsFinal = true;
        bgBtns.ItemRenderer = (idx, item) => ShowTable(idx, (UIBtnTable)item);
        dominoesBtns.ItemRenderer = (idx, item) => ShowTileSet(idx, (UIBtnTileSet)item);
        bgBtns.ItemClick.Add(() => Change(Shop.Backgrounds, bgBtns.SelectedIndex));
        dominoesBtns.ItemClick.Add(() => Change(Shop.Dominoes, dominoesBtns.SelectedIndex));
    }

    public void Prepare()
    {
        (designTitle.Text, designYouCollectedTxt.Text, designTipTxt.Text) = (Language.Get(21), Language.Get(49), Language.Get(50));
        (designBgTxt.Text, designDominoesTxt.Text) = (Language.Get(51), Language.Get(52));
        // An offer that was still open when the page was left must not greet the player again.
        unlockContainer.Visible = false;
        Show();
    }

    /// <summary>Closes what lies on top: the offer, or the page.</summary>
    public void GoBack()
    {
        if (unlockContainer.Visible)
            HideUnlockContainer();
        else
            close();
    }

    /// <summary>
    /// Only an owned item is chosen here and reported through changed; otherwise the choice stays
    /// as it is and the offer opens.
    /// </summary>
    void Change(DominoGoods goods, int idx)
    {
        if (goods.Has(idx))
        {
            DominoSoundManager.Instance.PlaySound("hint");
            goods.Choose(idx);
            Show();
            changed();
            return;
        }

        itemToUnlock = (goods, idx);
        // The exact price suffices: 50 stars buy an item for 50, 49 don't.
        var isEnough = Shop.stars >= goods.PriceOf(idx);
        DominoSoundManager.Instance.PlaySound(isEnough ? "locked" : "cash");
        unlockContainer.unlockTitle.Text = Language.Get(53);
        unlockContainer.btnUnlock.Say(goods.PriceOf(idx).ToString());
        (unlockContainer.notEnoughStars.Text, unlockContainer.howToEarn.Text) = (Language.Get(54), Language.Get(50));
        unlockContainer.stars.SelectedPage = isEnough ? "enough" : "few";
        ShowOffer(true);
        if (isEnough)
            unlockContainer.KeepFromHaste(unlockContainer.btnUnlock);
    }

    void UnlockItem()
    {
        // This comes before Change, which opens the offer anew if the item still isn't owned;
        // hiding it afterwards would close that one too.
        HideUnlockContainer();
        Shop.Buy(itemToUnlock.Goods, itemToUnlock.Idx);
        // Once bought, the item counts as owned, so this chooses it at once and refreshes stars,
        // counts and tags.
        Change(itemToUnlock.Goods, itemToUnlock.Idx);
    }

    void HideUnlockContainer()
    {
        DominoSoundManager.Instance.PlaySound("click");
        ShowOffer(false);
    }

    /// <summary>It lies over tiles that are pressed, and a double click on one of them must not buy it.</summary>
    void ShowOffer(bool isOpen)
    {
        (unlockContainer.Visible, unlockContainer.Y) = (isOpen, 0);
        App.Stage.QuestionAsked(btnBack);
    }

    void Show()
    {
        stars.title.Text = Amount.Text(Shop.stars);
        (bgBtns.ItemCount, dominoesBtns.ItemCount) = (Shop.Backgrounds.Count, Shop.Dominoes.Count);
        bgCount.Text = CountOf(Shop.Backgrounds);
        dominoesCount.Text = CountOf(Shop.Dominoes);
    }

    /// <summary>
    /// One is added to those bought: 2 bought of 8 give "3 / 8", and none bought gives "1 / 8".
    /// </summary>
    static string CountOf(DominoGoods goods) => $"{goods.Bought.Count + 1} / {goods.Count}";

    static void ShowTable(int idx, UIBtnTable item)
    {
        var size = new SKSize(item.sample.Width, item.sample.Height);
        item.sample.Content = new TableSample(Tables.Get(DominoShop.TableOf(idx)), size, SampleRadius);
        ShowTag(Shop.Backgrounds, idx, item.face, item.ring, item.tag);
    }

    static void ShowTileSet(int idx, UIBtnTileSet item)
    {
        item.tile0.TileSet = item.tile1.TileSet = idx;
        ShowTag(Shop.Dominoes, idx, item.face, item.ring, item.tag);
    }

    static void ShowTag(DominoGoods goods, int idx, Graph face, Graph ring, UITag tag)
    {
        // The first match wins, so a chosen item shows "used" and not "owned". The price matters
        // only for what isn't owned: at 50, it is "price" with 50 stars and "dear" with 49.
        tag.state.SelectedPage = goods.Chosen == idx ? "used" : goods.Has(idx) ? "owned"
            : Shop.stars >= goods.PriceOf(idx) ? "price" : "dear";
        if (!goods.Has(idx))
            tag.title.Text = goods.PriceOf(idx).ToString();
        ring.Visible = goods.Chosen == idx;
        // "owned" and "dear" share the plain lip; only the chosen item and those within reach
        // stand out.
        face.LipColor = tag.state.SelectedPage switch { "used" => "@accentLip", "price" => "@domino", _ => "@lip" };
    }
}
