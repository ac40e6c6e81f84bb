using Engine.Ui;
using Game.Account;
using Game.Account.Characters;
using Game.Account.Rewards;
using Game.Account.Routes;
using Game.Account.Tutorials;
using Game.Metagame;
using Game.Metagame.Characters;
using Game.Metagame.Rewards;
using Game.Screens.Characters;
using Game.Screens.Measurements;
using Game.Screens.Navigation;
using Game.Screens.Rewards;
using Game.Screens.Startup;
using Game.Screens.StatusBar;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.Upgrades;

/// <summary>The page on which an animal becomes stronger: its way from level to level, with everything that gold buys on it.</summary>
[Screen, CharacterPage(CharSideBarButton.Upgrades, IsForOwners = true), Measured(Segment = "UpgradeTreeView")]
public sealed partial class UpgradeTreeViewController : CharacterPageController<UpgradeTreeView>
{
    /// <summary>The tree has come to rest before it goes to the animal's level.</summary>
    private const float SecondsBeforeJump = 0.5f;

    private const float SecondsAfterTap = 2, SecondsAfterPopup = 0.1f, SecondsBeforeCelebration = 1;

    [Dependency] private partial MetagameInventoryClient Client { get; }
    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial WalletController Wallet { get; }
    [Dependency] private partial SceneWireframe Wireframe { get; }
    [Dependency] private partial Screens Screens { get; }
    [Dependency] private partial CharacterReports Reports { get; }
    [Dependency] private partial MetagameRewardClient Gains { get; }
    [Dependency] private partial IMenuHints Hints { get; }

    private double _isBusyUntil;
    private bool _hasBegun;

    /// <summary>What the player has tapped while he still saw the last gain.</summary>
    private UpgradeTreeLevelCellViewModel? _next;

    /// <summary>What he sees in a button over that.</summary>
    private UpgradeTreeLevelCellViewModel? _offered;

    [Bind] public UpgradeTree Tree => field ??= new UpgradeTree(Model.Id);

    /// <summary>The player has bought something, and has yet to see all that it has changed.</summary>
    internal bool IsCelebrating { get; private set; }

    /// <summary>Nothing moves, and the player may buy something.</summary>
    internal bool IsResting => _hasBegun && !IsBusy && !IsCelebrating && !ViewInstance.IsJumping;

    private bool IsBusy => Runtime.Current.Time.Now < _isBusyUntil;

    /// <summary>The first upgrade of all, which the animal lacks; the tree goes there.</summary>
    internal RectTransform? FindFirstUpgrade() => FindOnFirstLevel(static node => node is { IsReached: false, Config.Level: TutorialConstants.FirstUpgrade });

    /// <summary>What else the player could buy there at once.</summary>
    internal RectTransform? FindNextUpgrade() => FindOnFirstLevel(node => node is { IsOpen: true, IsRoot: false } && UpgradeRules.CanBuy(Caches.Account, Model.Id, node.Config, Caches.Clock.Now()));

    private RectTransform? FindOnFirstLevel(Predicate<UpgradeTreeLevelCellViewModel> isMeant)
    {
        if (!IsResting)
            return null;

        if (Tree.Selected != Tree.Levels[0])
        {
            ShowLevel(Tree.Levels[0]);
            return null;
        }

        var node = Array.Find(ViewInstance.GetComponentsInChildren<MiniLevelView>(), node => node.Level is { } level && isMeant(level));
        return node.Exists() ? node.RectTransform : null;
    }

    protected override void Present()
    {
        base.Present();
        Tree.Selected = Tree.Levels[Math.Min(Caches.InventoryCache.GetMetagameCharacter(Model.Id)?.Level ?? 0, Tree.Levels.Count - 1)];
        BeginAtLevel().Forget();
    }

    private async Task BeginAtLevel()
    {
        await GameTask.Delay(SecondsBeforeJump);
        if (!ViewInstance.Exists())
            return;

        ViewInstance.JumpTo(Tree.Selected!);
        _hasBegun = true;
    }

    [Handler]
    private void ShowLevel(UpgradeTreeCellViewModel level)
    {
        if (ViewInstance.IsJumping)
            return;

        Tree.Selected = level;
        ViewInstance.JumpTo(level);
    }

    /// <summary>The buttons go along with the tree, unless it is on its way to where they lead.</summary>
    [Handler]
    private void Follow(int place)
    {
        if (_hasBegun && !ViewInstance.IsJumping)
            Tree.Selected = Tree.Levels[Math.Min(place, Tree.Levels.Count - 1)];
    }

    [Handler]
    private void Choose(UpgradeTreeLevelCellViewModel level)
    {
        if (IsCelebrating)
        {
            // The tree has moved under his finger, and nobody wants what he cannot have yet.
            _next = level.IsLocked ? _offered ?? level : level;
            ViewInstance.EndCelebration();
        }
        else
            Upgrade(level).Forget();
    }

    private async Task Upgrade(UpgradeTreeLevelCellViewModel level)
    {
        if (IsBusy || IsCelebrating || Client.IsUpgrading(Model.Id))
            return;

        ViewInstance.Center(level);
        Block(SecondsAfterTap);
        if (level.IsReached)
        {
            Wireframe.ShowMessage("character_level_reached", ToastMessageType.Confirmation);
            return;
        }

        Task<UpgradeGain?>? purchase = null;
        var wantsLevelOnly = true;
        if (level.IsUpgradeAllAvailable)
        {
            var popup = await Present<UpgradeAllConfirmationPopupViewController>(new UpgradeOffer(level, () => purchase = Buy(level, isAll: true)));
            wantsLevelOnly = popup?.WantsLevelOnly == true;
        }

        if (wantsLevelOnly)
            await Present<UpgradeTreeConfirmationPopupViewController>(new UpgradeOffer(level, () => purchase = Buy(level, isAll: false)));

        if (purchase != null)
            await Finish(purchase);

        Block(SecondsAfterPopup);
        if (_next is not { } next)
            return;

        (_next, _isBusyUntil) = (null, 0);
        if (ViewInstance.Exists() && !next.IsReached)
            Upgrade(next).Forget();
    }

    /// <summary>Who closes the popup before the server has answered has bought it all the same, and can buy nothing else until then.</summary>
    private async Task Finish(Task<UpgradeGain?> purchase)
    {
        IsCelebrating = true;
        try
        {
            if (await purchase is { } gain && ViewInstance.Exists())
            {
                // Who has tapped before the answer was only impatient.
                _next = null;
                await Celebrate(gain);
                ShowUse(gain);
            }
        }
        finally
        {
            IsCelebrating = false;
        }
    }

    /// <returns>None if the server refused or cannot be reached; the next connection brings the true account.</returns>
    private async Task<UpgradeGain?> Buy(UpgradeTreeLevelCellViewModel level, bool isAll)
    {
        var gain = new UpgradeGain(level, isAll, isAll ? level.PriceOfAll : level.Price, isAll ? level.Missing : [], isAll ? level.GainsOfAll : level.Gains, level.Benefit, level.TokensNeeded, Tree.LastLevel);
        try
        {
            gain = gain with { Collected = await (isAll ? Client.UpgradeAllLevel(level.CharId, level.Config) : Client.UpgradeCharacterLevel(level.CharId, level.Config)) };
        }
        catch (Exception failure) when (failure is RequestException or OperationCanceledException)
        {
            Log.Warning($"{level} cannot be had: {failure.Message}");
            return null;
        }

        Wallet.Earn(gain.Rewards);
        Report(gain);
        return gain;
    }

    /// <summary>Lets the way fill and the next things light up, and then says what the animal has gained, each in its own way.</summary>
    private async Task Celebrate(UpgradeGain gain)
    {
        var level = gain.Level;
        ViewInstance.Shine();
        await GameTask.Delay(SecondsBeforeCelebration);
        if (!ViewInstance.Exists())
            return;

        // While he looks at his gain, what he may want next comes to where he has tapped the last thing.
        _offered = FindNext();
        if (_offered != null)
            ViewInstance.Center(_offered);

        if (gain.IsAll)
            await Screens.Open<UpgradeAllLevelUpCelebrationViewController>(gain);
        else if (level.IsRoot)
            await Screens.Open<LevelUpCelebrationViewController>(new LevelUp(Caches.InventoryCache.GetMetagameCharacter(level.CharId)!));
        else if (level.Config.HasAnItemSlotAsReward || level.Config.HasAPrimalInstinctSlotAsReward)
            await Screens.Open<SlotUnlockedViewController>(new UnlockedSlot(level.Config.Prize.Reward));
        else if (gain.Benefit.Length > 0 && _next == null)
            await ViewInstance.Celebrate(gain, _offered);

        // The celebration of everything at once has shown what was in it, but for a skin.
        var things = gain.Collected.Where(static reward => !reward.IsCurrency);
        if (things.Rewards.Count > 0 && (!gain.IsAll || things.Rewards.Any(static reward => reward.IsSkin)))
            await Screens.Open<RewardViewController>(new RewardReveal(things, "CharacterUpgradeTree"));
    }

    /// <summary>What the player could buy next on his way, the level itself last.</summary>
    private UpgradeTreeLevelCellViewModel? FindNext() => Tree.Levels
        .SelectMany(static level => level.Nodes.OrderBy(static node => node.IsRoot))
        .FirstOrDefault(node => !node.IsReached && UpgradeRules.CanBuy(Caches.Account, Model.Id, node.Config, Caches.Clock.Now()));

    /// <summary>Goes on from the same place where he has bought the last thing.</summary>
    [Handler]
    private void GoOn()
    {
        if (_offered != null)
            Choose(_offered);
    }

    /// <summary>The first item and the first point for a weapon lead to the page where the player can use them.</summary>
    private void ShowUse(UpgradeGain gain)
    {
        ConfigCharUpgradeLevel[] got = [gain.Level.Config, .. gain.Others.Select(static node => node.Config)];
        if (Array.Exists(got, static node => node.HasItemAsReward || node.HasAnItemSlotAsReward))
            Hints.TriggerTutorial(ConditionalTutorialType.FirstItem);
        else if (Array.Exists(got, static node => node.HasAttributeImprovementAsReward))
            Hints.TriggerTutorial(ConditionalTutorialType.FirstWeaponAttribute);
    }

    private void Report(UpgradeGain gain)
    {
        var level = gain.Level;
        Reports.UpgradeTree(level.CharId, level.Config, (gain.IsAll ? gain.Others : [level]).Select(static node => node.Config.Prize).OfType<ConfigCharUpgradePrize>(), gain.IsAll, gain.Price, gain.Tokens, gain.LastLevel);
        Gains.ReportWallet(gold: -gain.Price);
    }

    private void Block(float seconds) => _isBusyUntil = Runtime.Current.Time.Now + seconds;

    [Sample] private static void Sample(PlayerAccount account) => UpgradeSamples.Furnish(account);
    [Sample] private static CharacterDetails Sample() => new("cat", CharSideBarButton.Upgrades);
}

/// <summary>What a player has bought in the tree, and what it has changed.</summary>
/// <param name="IsAll">Everything that the animal lacked on the level before came with it.</param>
/// <param name="Price">In gold.</param>
/// <param name="Others">What came with it.</param>
/// <param name="Gains">As they were before.</param>
/// <param name="Benefit">What stood on it: "+51".</param>
/// <param name="Tokens">Those that the animal needed for its next level.</param>
/// <param name="LastLevel">How far the animal had come before.</param>
public sealed record UpgradeGain(UpgradeTreeLevelCellViewModel Level, bool IsAll, int Price, IReadOnlyList<UpgradeTreeLevelCellViewModel> Others, IReadOnlyList<StatGain> Gains, string Benefit, int Tokens, string LastLevel = "")
{
    /// <summary>What the player got to own.</summary>
    public CollectedRewards Collected { get; init; } = CollectedRewards.None;

    public IReadOnlyList<Reward> Rewards => Collected.Rewards;
}
