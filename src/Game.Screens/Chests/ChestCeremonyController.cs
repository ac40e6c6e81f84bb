using System.Numerics;
using Engine.Ui;
using Game.Account.Characters;
using Game.Account.Chests;
using Game.Account.Rewards;
using Game.Account.Routes;
using Game.Metagame;
using Game.Metagame.Chests;
using Game.Metagame.Collections;
using Game.Metagame.Connection;
using Game.Metagame.PiggyBank;
using Game.Platform.Preferences;
using Game.Platform.Sound;
using Game.Platform.Texts;
using Game.Screens.Characters;
using Game.Screens.Collections;
using Game.Screens.Navigation;
using Game.Screens.Rewards;
using Game.Screens.StatusBar;
using Game.Screens.Widgets;

namespace Game.Screens.Chests;

/// <summary>
/// Base class of ceremonies in which chests burst and show one reward after the other. A tap continues, or skips a running animation.
/// </summary>
[Ceremony("ChestCeremonyScene")]
public abstract partial class ChestCeremonyController : ViewControllerImplementation<OpenChestView>
{
    /// <summary>A request that takes longer than this shows a waiting sign.</summary>
    private const float SecondsUntilWaiting = 1;

    private readonly MetagameChestClient _chests = new();
    private readonly MetagamePiggyBankClient _piggyBank = new();
    private readonly ChestReports _reports = new();
    private readonly TapWatch _taps = new();
    private readonly List<Gain> _gains = [];
    private bool _isGone;
    private bool _glitters;

    [Dependency] private partial MetagameLiveOpsCollectionsClient Collections { get; }
    [Dependency] private protected partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial AssetDatabase Assets { get; }
    [Dependency] private partial WalletController Wallet { get; }
    [Dependency] private partial Screens Screens { get; }
    [Dependency] private partial PlayerPreferencesVolatile Session { get; }

    /// <summary>The reward on the stage.</summary>
    [Bind] public partial CeremonyReward? Shown { get; private set; }

    /// <summary>The new animal on the stage, whose abilities are described; none for other rewards.</summary>
    [Bind] public ShownCharacter? Newcomer => Shown is { Type: RewardType.NewChar, Reward: var animal } ? new ShownCharacter(animal.Type) : null;

    /// <summary>All items or tokens of a kind, which are shown together in rows.</summary>
    [Bind] public partial IReadOnlyList<GachaRow> Items { get; private set; } = [];

    [Bind] public partial int RemainingRewards { get; private set; }

    /// <summary>The text beside the number of remaining rewards.</summary>
    [Bind, TextKey] public partial string RemainingKey { get; private protected set; } = "rewards_remaining";

    /// <inheritdoc cref="TapWatch.HintKey"/>
    [Bind, TextKey] public string HintKey => _taps.HintKey;

    [Bind] public partial bool IsWaiting { get; private set; }

    /// <summary>Whether the prize is hidden in a coin.</summary>
    [Bind] public partial bool HasCoin { get; private set; }

    /// <summary>Whether an animal stands in the coin, whose edge hides its feet.</summary>
    [Bind] public bool StandsInCoin => HasCoin && Shown?.HasPicture == false;

    [Bind] public bool HasPrize => Shown != null && Items.Count == 0;
    [Bind] public bool HasItems => Items.Count > 0;

    /// <summary>The scale of the rows: fewer rows are larger.</summary>
    [Bind] public Vector3 ItemsSize => GachaRow.Fit(Items);

    /// <summary>Whether other code has closed the screen, such as the start of a match.</summary>
    private bool IsGone => _isGone || !ViewInstance.Exists();

    private static ChestStage? Stage => Runtime.Current.Scenes.FindFirst<ChestStage>();

    public override void Destroy()
    {
        _isGone = true;
        base.Destroy();
    }

    /// <summary>Runs the whole ceremony. The screen closes when it ends.</summary>
    private protected abstract Task Play();

    protected override void Present()
    {
        base.Present();
        Session.IsOpeningChest = true;
        SoundsManager.SetState("Main_Menu", "None");
        SoundsManager.Play(SoundType.AmbientOpenChestStart, ViewInstance.SceneObject);
        Run().Forget();
    }

    /// <summary>Does nothing: the player sees all rewards before leaving.</summary>
    protected override void OnBackPressed()
    {
    }

    /// <summary>Reports rewards that come without a chest to analytics, before they are shown.</summary>
    private protected void Report(RewardContent content)
    {
        if (!content.IsEmpty)
            _reports.ShowInCeremony(content);
    }

    /// <summary>Shows the rewards one after the other.</summary>
    /// <param name="isPreview">Whether the player can still draw again. Packs stay closed then.</param>
    private protected async Task Reveal(RewardContent content, bool isPreview = false)
    {
        var (left, hasOpenedPacks) = (content.Steps.Count, false);
        foreach (var reward in content.Steps)
        {
            // A new animal has the stage for itself.
            left--;
            RemainingRewards = reward.Type == RewardType.NewChar ? 0 : left;
            if (reward.Type == RewardType.PrimalInstinct && await Present<PrimalInstinctViewController>(reward.Reward) != null)
                continue;

            // One request opens all packs.
            if (reward.Type == RewardType.Pack && !isPreview && (hasOpenedPacks || (hasOpenedPacks = await OpenPacks())))
                continue;

            (Items, Shown) = (content.GetSeries(reward.Type), reward);
            OnReveal(reward);
            Glitter();
            var stage = Stage;
            if (stage.Exists())
                stage.Shine(reward.Rarity);

            await Pause(ViewInstance.Enter(reward));
            await WaitForTap("tap_to_continue");
            await Pause(ViewInstance.Leave());
        }

        (Items, Shown) = ([], null);
    }

    /// <summary>Opens all packs of cards that the player has.</summary>
    /// <returns>False if the packs stay closed.</returns>
    private protected async Task<bool> OpenPacks()
    {
        (Items, Shown) = ([], null);
        try
        {
            var opened = await Collections.OpenPack();
            foreach (var packs in opened)
                _gains.Add(Wallet.Hold(packs.Given.Rewards));

            if (opened.Count > 0)
                _reports.ShowPacks(opened);

            foreach (var packs in opened)
                await Present<ChestCeremonyLiveOpsPackViewController>(packs);

            return opened.Count > 0;
        }
        catch (RequestException refusal)
        {
            Log.Warning($"The packs stay closed: {refusal.Message}");
            if (!IsGone && MetagameClient.EventOf(refusal.Code) == null)
                await Screens.Tell("error", "collections_open_pack_failed_sent_to_mailbox", on: this);

            return false;
        }
    }

    /// <summary>Starts the sound that accompanies the rewards until the end of the ceremony.</summary>
    private void Glitter()
    {
        if (!_glitters)
            SoundsManager.Play(SoundType.PiggyBankAnimLoopPlay, ViewInstance.SceneObject);

        _glitters = true;
    }

    /// <summary>Runs before each reward is shown.</summary>
    private protected virtual void OnReveal(CeremonyReward reward)
    {
    }

    /// <summary>Lets a chest land and burst, and shows its rewards until the player has decided to keep them.</summary>
    /// <returns>False if the rewards stay in the chest; the player has been told so.</returns>
    private protected async Task<bool> OpenChest(MetagameChest chest, string placement)
    {
        var (seconds, gems) = chest.Origin == ChestType.MatchChest ? (chest.GetRemainingTime(Caches.Clock.Now()), chest.GetPrice(Caches.Clock.Now())) : (0, 0);
        var reportBreaking = chest.Origin == ChestType.PiggyBank ? _reports.BreakPiggyBank() : null;
        var opening = Ask(() => chest.Origin == ChestType.PiggyBank ? _piggyBank.OpenPiggyBank() : _chests.Open(chest, placement));
        var stage = Stage;
        if (stage.Exists())
            await Pause(stage.Land(Assets.FindChest(chest.Type)));

        if (await opening is not { } opened)
            return false;

        chest = opened.Chest;
        ViewInstance.ChestLeague = chest.League;
        var loot = Read(opened, placement, seconds, gems);
        reportBreaking?.Invoke(loot);

        // A chest with a single random prize keeps the tension: neither light nor sound reveals its rarity early.
        var isSurprise = loot.CoinPrize != null && Caches.Account.Config.ChestConfig.GetGambleChestSpec(chest.Type, chest.League) != null;
        if (loot.IsEmpty)
            await Screens.Tell("error", "error_message", on: this);
        else if (stage.Exists())
            stage.Tempt(isSurprise ? MetagameRarityType.Common : loot.HighestRewardRarity);

        if (!loot.IsEmpty)
        {
            do
                await WaitForTap("tap_to_open");
            while (isSurprise && stage.Exists() && stage.Crack(loot.HighestRewardRarity));
        }

        if (stage.Exists())
            await GameTask.Delay(stage.Burst(loot.HighestRewardRarity, !isSurprise && loot.Steps is [{ IsNew: true }, ..], chest.Origin == ChestType.PiggyBank), cancellation: ViewInstance.Life);

        while (true)
        {
            if (isSurprise && loot.CoinPrize is { } prize)
                await TurnCoin(prize);

            var canDrawAgain = opened.ReRollContent.IsReRollEnabled;
            await Reveal(loot, isPreview: canDrawAgain);
            HasCoin = false;
            _reports.ShowInCeremony(loot);
            var summary = loot.IsEmpty ? null : await Present<GachaSummaryScreenViewController>(new GachaSummary(chest, loot, canDrawAgain));
            if (!canDrawAgain)
                return true;

            // If the screen was closed from outside, the player has not decided, and the rewards stay in the chest.
            if (IsGone)
                return false;

            if (summary is not { Choice: LootChoice.ReRoll })
            {
                var isKept = await Ask(() => _chests.KeepLoot(chest, placement)) != null;
                if (isKept && loot.OriginalRewards.HasPackReward)
                    await OpenPacks();

                return isKept;
            }

            if (await Ask(() => _chests.ReRoll(chest, placement)) is not { } drawn)
                return false;

            loot = Read(opened = drawn, placement, 0, 0);
        }
    }

    /// <summary>Shows the coin that hides the prize, and lets the player turn it over.</summary>
    private async Task TurnCoin(CeremonyReward prize)
    {
        HasCoin = prize.IsInCoin = true;
        await Pause(ViewInstance.ShowCoin());
        await WaitForTap("tap_to_turn");
        await GameTask.Delay(ViewInstance.TurnCoin(prize.Rarity), cancellation: ViewInstance.Life);
        var stage = Stage;
        if (stage.Exists())
            stage.Cheer(prize.Rarity, prize.IsNew);
    }

    private RewardContent Read(MetagameChestContent opened, string placement, long secondsLeft, int gems)
    {
        var loot = new RewardContent(opened.OriginalRewards, opened.News, opened.Caches);
        if (opened.Chest.Origin != ChestType.PiggyBank)
            _reports.Open(opened, loot, placement, secondsLeft, gems);

        return loot;
    }

    /// <summary>Sends a request, and tells the player if it fails. Refusals that concern the whole connection have a message of their own.</summary>
    private async Task<MetagameChestContent?> Ask(Func<Task<MetagameChestContent>> request)
    {
        try
        {
            var asked = request();
            ShowWaiting(asked).Forget();
            var answer = await asked;

            // A late answer shows at once: nothing would release its amounts any more.
            if (answer.Caches == Caches && !IsGone)
                _gains.Add(Wallet.Hold(answer.OriginalRewards));

            return answer;
        }
        catch (RequestException refusal)
        {
            Log.Warning($"A chest stays as it is: {refusal.Message}");
            if (!IsGone && MetagameClient.EventOf(refusal.Code) == null)
                await Screens.Tell("error", "error_message", on: this);

            return null;
        }
    }

    private async Task ShowWaiting(Task answer)
    {
        await GameTask.Delay(SecondsUntilWaiting, cancellation: ViewInstance.Life);
        IsWaiting = !answer.IsCompleted;
        await GameTask.Until(() => answer.IsCompleted, ViewInstance.Life);
        IsWaiting = false;
    }

    /// <summary>
    /// Runs the ceremony. If a match of the player's team closes the menus meanwhile, the player keeps the rewards received so far.
    /// </summary>
    private async Task Run()
    {
        try
        {
            await Play();
        }
        finally
        {
            // Closes after an error as well, so that the player is not stuck on an empty stage.
            if (!IsGone)
                Close();

            Session.IsOpeningChest = false;
            SoundsManager.SetState("Main_Menu", "Main_Theme");
            if (ViewInstance.Exists())
            {
                SoundsManager.Play(SoundType.AmbientOpenChestStop, ViewInstance.SceneObject);
                SoundsManager.Play(SoundType.PiggyBankAnimLoopStop, ViewInstance.SceneObject);
            }

            foreach (var gain in _gains)
                gain.Fly();
        }
    }

    private Task Pause(float seconds) => _taps.Pause(seconds, ViewInstance.Life);

    private Task WaitForTap(string hint) => _taps.Wait(hint, ViewInstance.Life);

    [Handler] private void Tap() => _taps.Tap();
}
