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

/// <summary>Lets chests burst, and shows one reward after the other. A tap leads on, or hurries what still moves.</summary>
[Ceremony("ChestCeremonyScene")]
public abstract partial class ChestCeremonyController : ViewControllerImplementation<OpenChestView>
{
    /// <summary>An answer that takes longer than this is waited for visibly.</summary>
    private const float SecondsUntilWaiting = 1;

    private readonly MetagameChestClient _chests = new();
    private readonly MetagamePiggyBankClient _piggyBank = new();
    private readonly ChestReports _reports = new();
    private readonly TapWatch _taps = new();
    private readonly List<Gain> _gains = [];
    private bool _isGone;

    [Dependency] private partial MetagameLiveOpsCollectionsClient Collections { get; }
    [Dependency] private protected partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial AssetDatabase Assets { get; }
    [Dependency] private partial WalletController Wallet { get; }
    [Dependency] private partial Screens Screens { get; }
    [Dependency] private partial PlayerPreferencesVolatile Session { get; }

    /// <summary>The reward that is announced.</summary>
    [Bind] public partial CeremonyReward? Shown { get; private set; }

    /// <summary>A new animal, for whom somebody has to say what it can do.</summary>
    [Bind] public ShownCharacter? Newcomer => Shown is { Type: RewardType.NewChar, Reward: var animal } ? new ShownCharacter(animal.Type) : null;

    /// <summary>What animals get at once, if that is announced.</summary>
    [Bind] public partial IReadOnlyList<GachaRow> Items { get; private set; } = [];

    [Bind] public partial int RemainingRewards { get; private set; }

    /// <inheritdoc cref="TapWatch.HintKey"/>
    [Bind, TextKey] public string HintKey => _taps.HintKey;

    [Bind] public partial bool IsWaiting { get; private set; }

    /// <summary>The prize lies in a coin.</summary>
    [Bind] public partial bool HasCoin { get; private set; }

    /// <summary>An animal stands in the coin, whose edge hides its feet.</summary>
    [Bind] public bool StandsInCoin => HasCoin && Shown?.HasPicture == false;

    [Bind] public bool HasPrize => Shown != null && Items.Count == 0;
    [Bind] public bool HasItems => Items.Count > 0;

    /// <summary>A single row has room to be large.</summary>
    [Bind] public Vector3 ItemsSize => GachaRow.Fit(Items);

    /// <summary>Somebody else than the player has closed the screen.</summary>
    private bool IsGone => _isGone || !ViewInstance.Exists();

    private static ChestStage? Stage => Runtime.Current.Scenes.FindFirst<ChestStage>();

    public override void Destroy()
    {
        _isGone = true;
        base.Destroy();
    }

    /// <summary>Everything that happens until the screen closes.</summary>
    private protected abstract Task Play();

    protected override void Present()
    {
        base.Present();
        Session.IsOpeningChest = true;
        SoundsManager.SetState("Main_Menu", "None");
        SoundsManager.Play(SoundType.AmbientOpenChestStart, ViewInstance.SceneObject);
        Run().Forget();
    }

    /// <summary>Nobody leaves before he has seen what he got.</summary>
    protected override void OnBackPressed()
    {
    }

    /// <summary>Tells analytics what the player is about to see that lies in no chest.</summary>
    private protected void Report(RewardContent content)
    {
        if (!content.IsEmpty)
            _reports.ShowInCeremony(content);
    }

    /// <summary>Announces everything that a loot holds.</summary>
    /// <param name="isPreview">The player can still throw it back, so packs stay closed.</param>
    private protected async Task Reveal(RewardContent content, bool isPreview = false)
    {
        var (left, hasOpenedPacks) = (content.Steps.Count, false);
        foreach (var reward in content.Steps)
        {
            RemainingRewards = --left;
            if (reward.Type == RewardType.PrimalInstinct && await Present<PrimalInstinctViewController>(reward.Reward) != null)
                continue;

            // The first one opens all.
            if (reward.Type == RewardType.Pack && !isPreview && (hasOpenedPacks || (hasOpenedPacks = await OpenPacks())))
                continue;

            (Items, Shown) = (content.GetSeries(reward.Type), reward);
            OnReveal(reward);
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
    /// <returns>False if they have to wait.</returns>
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

    /// <summary>Runs as each reward is announced.</summary>
    private protected virtual void OnReveal(CeremonyReward reward)
    {
    }

    /// <summary>Lets a chest land, burst and show what is in it, until the player has decided to keep that.</summary>
    /// <returns>False if something stays in the chest, which the player knows by then.</returns>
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
        var loot = Read(opened, placement, seconds, gems);
        reportBreaking?.Invoke(loot);

        // Who knows that there is one thing in it wants to wonder what it is.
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

            // Who was taken away has decided nothing, and finds it all in the chest.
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

    /// <summary>The prize comes in a coin that the player turns over.</summary>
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

    /// <summary>Asks the server, and tells the player if that fails, unless he hears at once that it turns everybody away.</summary>
    private async Task<MetagameChestContent?> Ask(Func<Task<MetagameChestContent>> request)
    {
        try
        {
            var asked = request();
            ShowWaiting(asked).Forget();
            var answer = await asked;
            if (answer.Caches == Caches)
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

    /// <summary>The menus may go in the middle, for a match of the player's team. What he has by then he keeps.</summary>
    private async Task Run()
    {
        try
        {
            await Play();
        }
        finally
        {
            // Whatever went wrong, nobody is left on a stage where nothing happens any more.
            if (!IsGone)
                Close();

            Session.IsOpeningChest = false;
            SoundsManager.SetState("Main_Menu", "Main_Theme");
            if (ViewInstance.Exists())
                SoundsManager.Play(SoundType.AmbientOpenChestStop, ViewInstance.SceneObject);

            foreach (var gain in _gains)
                gain.Fly();
        }
    }

    private Task Pause(float seconds) => _taps.Pause(seconds, ViewInstance.Life);

    private Task WaitForTap(string hint) => _taps.Wait(hint, ViewInstance.Life);

    [Handler] private void Tap() => _taps.Tap();
}
