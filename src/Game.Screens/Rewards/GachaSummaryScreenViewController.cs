using System.Numerics;
using Engine.Rendering;
using Engine.Ui;
using Game.Account;
using Game.Account.Characters;
using Game.Account.Chests;
using Game.Account.Rewards;
using Game.Account.Shop;
using Game.Metagame;
using Game.Platform.Preferences;
using Game.Screens.Chests;
using Game.Screens.Navigation;
using Game.Screens.Shop;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.Rewards;

/// <summary>The player's decision about the rewards of a chest.</summary>
public enum LootChoice
{
    Keep,

    /// <summary>The player discards the rewards and draws new ones.</summary>
    ReRoll,
}

/// <summary>The rewards of a chest.</summary>
/// <param name="CanReRoll">Whether the player can still discard the rewards and draw new ones.</param>
public sealed record GachaSummary(MetagameChest Chest, RewardContent Loot, bool CanReRoll);

/// <summary>Lists the rewards of a chest, and lets the player re-roll them where that is possible.</summary>
[Screen]
public sealed partial class GachaSummaryScreenViewController : ViewControllerImplementation<GachaSummaryScreenView>, IAbout<GachaSummary>
{
    private const int SecondsToThink = 3;

    /// <summary>Width that the title and the buttons need, in design units.</summary>
    private const float WidthOfOthers = 1295;

    /// <summary>Height of the title and the buttons in a wide window, in design units.</summary>
    private const float HeightOfOthers = ScreenScale.DesignHeight - GachaRow.RoomHeight;

    private readonly ChestReports _reports = new();
    private GachaSummary _model = null!;

    [Dependency] private partial Screen Screen { get; }
    [Dependency] private partial Screens Screens { get; }
    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial CurrencyOffers Missing { get; }

    /// <summary>The player's decision. Leaving the screen in any other way than re-rolling keeps the rewards.</summary>
    public LootChoice Choice { get; private set; }

    [Bind] public partial IReadOnlyList<GachaRow> Rows { get; private set; } = [];

    /// <summary>Scale of the title and the buttons.</summary>
    [Bind] public partial Vector3 Growth { get; private set; } = Vector3.One;

    [Bind] public Vector3 Size => GachaRow.Fit(Rows, Room);

    [Bind] public bool CanReRoll => _model.CanReRoll && Caches.ScheduledDiscountCache.PlayerHasAnyReRoll(Chest);
    [Bind] public bool CanReRollFree => CanReRoll && Price == 0;
    [Bind] public bool CanReRollPaid => CanReRoll && Price > 0;
    [Bind] public int Price => Caches.ScheduledDiscountCache.GetReRollValue(Chest);
    [Bind] public int Gems => Caches.PlayerCache.Gems;
    [Bind] public string KeepKey => _model.CanReRoll ? "keep_loot" : "ok";

    /// <summary>Height that the window leaves for the rewards, in design units.</summary>
    private float Room => ScreenScale.SizeOf(Screen).Y - HeightOfOthers * Growth.Y;

    private DataChest Chest => (ChestRules.Find(Caches.Account, _model.Chest.Origin, _model.Chest.Slot) ?? _model.Chest).Data;

    Type IAbout.ModelType => typeof(GachaSummary);

    void IAbout.Take(object model) => _model = (GachaSummary)model;

    protected override void Present()
    {
        base.Present();
        _reports.ShowInSummary(_model.Loot);
        Arrange();
        Screen.Resized += Arrange;
    }

    protected override void Dismiss()
    {
        Screen.Resized -= Arrange;
        base.Dismiss();
    }

    private void Arrange()
    {
        Growth = new Vector3(ScreenScale.FindGrowth(ScreenScale.SizeOf(Screen), WidthOfOthers));
        Rows = GachaRow.Arrange(_model.Loot.All, Room);
    }

    [Handler]
    private void KeepLoot()
    {
        if (_model.CanReRoll)
            _reports.KeepLoot();

        Close();
    }

    [Handler]
    private void ReRoll()
    {
        var isFree = Price == 0;
        var isWarned = !(isFree ? PlayerPreferences.DrawsAgainUnwarned : PlayerPreferences.PaysToDrawAgainUnwarned);
        _reports.ReRoll(isFree, isWarned);
        if (isWarned)
            Warn(isFree).Forget();
        else
            DrawAgain().Forget();
    }

    /// <summary>Warns the player that the present rewards will be lost.</summary>
    private async Task Warn(bool isFree)
    {
        var isSettled = false;
        var isSure = await Screens.Ask(
            "re_roll_sure", isFree ? "re_roll_feature_warning" : "re_roll_paid_feature_warning",
            yes: new("re_roll") { OpensAfter = SecondsToThink }, no: new("keep_loot", PrimaryButtonType.Green), on: this, setup: popup =>
            {
                popup.ToggleKey = "re_roll_do_not_ask";
                popup.OnDismiss = () => isSettled = popup.IsToggled;
            });
        if (!isSure)
            return;

        if (isFree)
            PlayerPreferences.DrawsAgainUnwarned = isSettled;
        else
            PlayerPreferences.PaysToDrawAgainUnwarned = isSettled;

        await DrawAgain();
    }

    /// <summary>Re-rolls the rewards. Players who have too few gems are offered some first.</summary>
    private async Task DrawAgain()
    {
        if (!await Missing.Cover("PaidReRollPopUp", new ShopCurrency(0, Price)) || !ViewInstance.Exists())
            return;

        Choice = LootChoice.ReRoll;
        Close();
    }

    [Sample]
    private static void Sample(PlayerAccount account)
    {
        CharacterRules.Earn(account, "cat", 60);
        CharacterRules.Earn(account, "lion", 1);
        account.Wallet.EarnGems(120);
        account.Chests.Data.MatchChests.Add(new DataChest { Type = "chest_3", League = 3, ReRollId = "sample", FreeReRollData = new ReRollData { IsEnabled = true, Limit = 1 } });
    }

    [Sample]
    private static GachaSummary Sample()
    {
        var caches = Runtime.Current.Get<MetagameCacheCollection>();
        Reward[] loot =
        [
            new() { Category = RewardCategory.Character, Type = "lion", TypeOrigin = "locked", Amount = 1 },
            new() { Category = RewardCategory.Character, Type = "cat", Amount = 14 },
            new() { Category = RewardCategory.Item, Type = "cluster_bomb", ReceiverChar = "cat", Amount = 6, Rarity = 2 },
            new() { Category = RewardCategory.Item, Type = "bomb_fuel", ReceiverChar = "lion", Amount = 4, Rarity = 3 },
            new() { Category = RewardCategory.Currency, Type = "soft", Amount = 840 },
            new() { Category = RewardCategory.Currency, Type = "hard", Amount = 12 },
        ];
        var news = RewardRules.Earn(caches.Account, loot.Skip(1), caches.Clock.Now());
        return new GachaSummary(
            ChestRules.Find(caches.Account, ChestType.MatchChest, 0)!, new RewardContent(loot, news with { NewEarnedCharacters = ["lion"] }, caches), CanReRoll: true);
    }
}

public sealed partial class GachaSummaryScreenView : CanvasView;
