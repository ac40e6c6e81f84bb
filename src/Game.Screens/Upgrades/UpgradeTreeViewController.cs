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

/// <summary>The page with an animal's levels and upgrades, which players buy for gold.</summary>
[Screen, CharacterPage(CharSideBarButton.Upgrades, IsForOwners = true), Measured(Segment = "UpgradeTreeView")]
public sealed partial class UpgradeTreeViewController : CharacterPageController<UpgradeTreeView>
{
    /// <summary>Seconds until the tree scrolls to the animal's level, after its entry animation.</summary>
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

    /// <summary>The node that the player has tapped during a celebration. It opens afterwards.</summary>
    private UpgradeTreeLevelCellViewModel? _next;

    /// <summary>The node that the celebration's button offers.</summary>
    private UpgradeTreeLevelCellViewModel? _offered;

    [Bind] public UpgradeTree Tree => field ??= new UpgradeTree(Model.Id);

    /// <summary>Whether the player has bought something, and its celebration has not ended yet.</summary>
    internal bool IsCelebrating { get; private set; }

    /// <summary>Whether no animation is playing, and the player can buy something.</summary>
    internal bool IsResting => _hasBegun && !IsBusy && !IsCelebrating && !ViewInstance.IsJumping;

    private bool IsBusy => Runtime.Current.Time.Now < _isBusyUntil;

    /// <summary>Returns the node of the tutorial's first upgrade, unless the animal has it. The tree scrolls there first.</summary>
    internal RectTransform? FindFirstUpgrade() => FindOnFirstLevel(static node => node is { IsReached: false, Config.Level: TutorialConstants.FirstUpgrade });

    /// <summary>Returns another upgrade of the first level that the player can afford.</summary>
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

    /// <summary>Selects the button of the level in the middle. Not while the tree scrolls to a level that was tapped.</summary>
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
            // The tree has scrolled to the offered node. A tap on a locked one was probably meant for that.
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

    /// <summary>
    /// Waits for a purchase, and celebrates it. The player may have closed the popup before the server's
    /// answer, and cannot buy anything else until then.
    /// </summary>
    private async Task Finish(Task<UpgradeGain?> purchase)
    {
        try
        {
            if (await purchase is { } gain && ViewInstance.Exists())
            {
                // Taps before the answer were only impatient, and open nothing afterwards.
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

    /// <returns>Null if the server has refused or cannot be reached. The next login brings the correct account.</returns>
    private async Task<UpgradeGain?> Buy(UpgradeTreeLevelCellViewModel level, bool isAll)
    {
        IsCelebrating = true;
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

    /// <summary>Plays the tree's animation, and then the celebration that suits the upgrade.</summary>
    private async Task Celebrate(UpgradeGain gain)
    {
        var level = gain.Level;
        ViewInstance.Shine();
        await GameTask.Delay(SecondsBeforeCelebration);
        if (!ViewInstance.Exists())
            return;

        // Scrolls the next affordable upgrade to where the player has tapped the last one.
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

        // After buying everything at once, the summary has shown all rewards except a skin.
        var things = gain.Collected.Where(static reward => !reward.IsCurrency);
        if (things.Rewards.Count > 0 && (!gain.IsAll || things.Rewards.Any(static reward => reward.IsSkin)))
            await Screens.Open<RewardViewController>(new RewardReveal(things, "CharacterUpgradeTree"));
    }

    /// <summary>Returns the next upgrade that the player can afford. Within a level, its own node comes last.</summary>
    private UpgradeTreeLevelCellViewModel? FindNext() => Tree.Levels
        .SelectMany(static level => level.Nodes.OrderBy(static node => node.IsRoot))
        .FirstOrDefault(node => !node.IsReached && UpgradeRules.CanBuy(Caches.Account, Model.Id, node.Config, Caches.Clock.Now()));

    /// <summary>Opens the upgrade that the celebration offers.</summary>
    [Handler]
    private void GoOn()
    {
        if (_offered != null)
            Choose(_offered);
    }

    /// <summary>Starts the tutorial for the first item or weapon point, which leads to the page where the player can use it.</summary>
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

/// <summary>A bought upgrade with its gains.</summary>
/// <param name="IsAll">Whether a level was bought together with all missing upgrades of the level before.</param>
/// <param name="Price">The price in gold.</param>
/// <param name="Others">The missing upgrades that came with the level.</param>
/// <param name="Gains">The gains, calculated before the purchase.</param>
/// <param name="Benefit">The amount that the node showed, such as "+51".</param>
/// <param name="Tokens">The tokens that the animal's next level needed.</param>
/// <param name="LastLevel">The animal's highest upgrade before the purchase.</param>
public sealed record UpgradeGain(UpgradeTreeLevelCellViewModel Level, bool IsAll, int Price, IReadOnlyList<UpgradeTreeLevelCellViewModel> Others, IReadOnlyList<StatGain> Gains, string Benefit, int Tokens, string LastLevel = "")
{
    /// <summary>The rewards that the player has received.</summary>
    public CollectedRewards Collected { get; init; } = CollectedRewards.None;

    public IReadOnlyList<Reward> Rewards => Collected.Rewards;
}
