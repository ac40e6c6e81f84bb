using Game.Account.AbTests;
using Game.Account.Events;
using Game.Account.Leagues;
using Game.Account.Matches;
using Game.Account.Players;
using Game.Account.Seasons;
using Game.Account.TrophyRoad;
using Game.Account.Tutorials;
using Game.Platform.Preferences;
using Protos;

namespace Game.Metagame.Players;

/// <summary>The player: his name, trophies, league, gold and gems.</summary>
public sealed partial class MetagamePlayerCache : MetagameCache<MetagamePlayerCache, DataPlayer>
{
    private const int TrophiesOfNamelessPlayers = 100;
    private const int TrophiesOfExperience = 300;
    private const int FirstLeague = 1;
    private const string Banned = "ban";

    private (int Trophies, int SeasonMaxTrophies, int OnRoad) _deltas;
    private bool _isUpdatedBySeasonReset;

    public MetagamePlayerCache(MetagameCacheCollection caches) : base(caches) => Hear<GoldSpent>(static spent => PlayerPreferences.SoftExpenditure += spent.Amount);

    [Dependency] private static partial PlayerPreferencesVolatile Session { get; }

    /// <summary>What the player can pay with, and how that changes.</summary>
    public Wallet Wallet => Account.Wallet;

    public int Gold => Wallet.Gold;
    public int Gems => Wallet.Gems;
    public int ClanTickets => Wallet.ClanTickets;
    public bool IsInDebt => Wallet.IsInDebt;

    public string PublicId => Data.Id;

    /// <summary>The part of the id that players are asked for.</summary>
    public string ShortId => PlayerIds.DisplayablePlayerId(Data.Id);

    public string Name => Data.Name;
    public string Locale => Data.Locale;
    public IReadOnlyList<string> Roles => Data.Roles;
    public bool IsPayingUser => Data.IsPayingUser;
    public bool IsNew => Data.IsNew;
    public ulong CreatedAt => Data.CreatedAt;
    public Ban? Ban => Data.Ban;
    public string GameCenterId => GetExternalAccount("gamecenter");
    public string GooglePlayId => GetExternalAccount("googleplay");
    public string AppleId => GetExternalAccount("appleid");

    /// <summary>Clan mates do not see who has bought them something.</summary>
    public bool AnonymousClanPurchases => Data.AnonymousPurchases;

    /// <summary>The help with a chest that the player has asked his clan for.</summary>
    public ChestHelpRequest? ActiveRequest
    {
        get => Data.ActiveChestHelpRequest;
        set
        {
            Data.ActiveChestHelpRequest = value;
            Account.Player.Touch();
        }
    }

    public MetagameTutorialStepType TutorialStep => TutorialRules.GetStep(Account);

    /// <summary>The server has replaced the player's name.</summary>
    public bool NameSanitized => Data.NameSanitized;

    public int ChangeNameCount => (int)Data.ChangeNameCount;

    /// <summary>What the next name costs, in gems.</summary>
    public int ChangeNamePrice => NameRules.GetPrice(Account);

    public bool IsChangeNameAvailable => GetRemainingTimeToChangeName() < 0;

    /// <summary>The player should choose a name of his own.</summary>
    public bool ShouldChangeName => NameSanitized || (IsChangeNameAvailable && Trophies > TrophiesOfNamelessPlayers && NameRules.IsRandomName(Name));

    public int Trophies => (int)Data.Trophies;
    public int MaxTrophies => Math.Max(Trophies, (int)Data.MaxTrophies);
    public int SeasonMaxTrophies => Math.Max(Trophies, (int)Data.SeasonMaxTrophies);

    /// <summary>Nobody wins so much in his first matches: he has learnt the game, here or on another device.</summary>
    public bool IsExperienced => MaxTrophies >= TrophiesOfExperience;

    public int League => (int)Data.League;
    public int MaxLeague => Config.LeagueConfig.GetLeagueForScore(MaxTrophies);

    /// <summary>What the last change of trophies came to; none once the screens have shown it.</summary>
    public int TrophiesDelta => Deltas.Trophies;

    /// <inheritdoc cref="TrophiesDelta"/>
    public int SeasonMaxTrophiesDelta => Deltas.SeasonMaxTrophies;

    /// <summary>What the trophy road has not shown yet of the last change.</summary>
    public int LastTrophiesDelta => Deltas.OnRoad;

    public int PositionOnLastMatch { get; set; }

    /// <summary>Counted from the worst place.</summary>
    public int PositionOnLastMatchFromLast { get; set; }

    /// <summary>The trophies up to which the player has fetched the rewards of the trophy road.</summary>
    public int TrophyRoadClaimed => (int)Data.TrophyRoadClaimed;

    public bool HasRewardToCollect => TrophyRoadRules.FindNextReward(Account) != null;

    /// <summary>Matches of the special event cost some.</summary>
    public EventEnergy? EventEnergy => Data.EventEnergy;

    public uint EventEnergyAmount => EventEnergy?.Amount ?? 0;
    public bool HasEnoughEnergyToEvent => EventEnergyRules.HasEnough(Account, Clock.Now());

    /// <summary>The server has more energy for the player, or another event has begun.</summary>
    public bool IsEventEnergyRefillDue =>
        Account.HasSpecialEvents
        && Caches.UnlockedFeaturesCache.IsFeatureEnabled(Config.Source.ConfigEvents?.FeatureUnlocked)
        && EventEnergyRules.IsRefillDue(Account, Clock.Now());

    /// <summary>The seconds until more energy comes.</summary>
    public long EventEnergyRefillTime => Math.Max(0, (EventEnergyRules.GetNextRefill(Account) ?? 0) - Clock.Now());

    private (int Trophies, int SeasonMaxTrophies, int OnRoad) Deltas
    {
        get
        {
            Changes.Read();
            return _deltas;
        }
        set
        {
            _deltas = value;
            Account.Player.Touch();
        }
    }

    public override void UpdateCache(DataPlayer? data)
    {
        base.UpdateCache(data);
        KeepSeasonMaximum();
    }

    /// <summary>Takes in how a match of the selected character has ended, as the server does.</summary>
    /// <param name="gold">What the match itself has brought, before bonuses.</param>
    /// <param name="isPayingEnergy">The match counted for the special event.</param>
    /// <returns>The gold with all bonuses.</returns>
    public int FinishMatch(int deltaTrophies, int gold, bool isPayingEnergy)
    {
        var total = MatchGoldRules.GetTotal(Account, Account.Inventory.Data.SelectedCharId, gold, Clock.Now());
        Wallet.EarnGold(total);
        UpdateTrophiesAndLeague(deltaTrophies);
        if (isPayingEnergy)
            EventEnergyRules.Spend(Account, Clock.Now());

        return total;
    }

    /// <summary>Counts the trophies that a match has brought or cost the player and the selected character.</summary>
    public void UpdateTrophiesAndLeague(int deltaTrophies)
    {
        // The reset that has just arrived counts this match already.
        if (_isUpdatedBySeasonReset && Caches.SeasonCache.HasSeasonChangedRecently())
        {
            _isUpdatedBySeasonReset = false;
            return;
        }

        var before = SeasonMaxTrophies;
        using (Account.Hold())
        {
            var change = LeagueRules.FinishMatch(Account, Account.Inventory.Data.SelectedCharId, deltaTrophies, Clock.Now());
            Deltas = (change, SeasonMaxTrophies - before, change);
        }

        KeepSeasonMaximum();
    }

    public void ResetTrophiesDelta() => Deltas = (0, 0, LastTrophiesDelta);

    public void MarkTrophyRoadTrophiesIncrementAnimationPlayed() => Deltas = (TrophiesDelta, SeasonMaxTrophiesDelta, 0);

    /// <summary>Takes over what the server made of the account when the season ended.</summary>
    public void OnReceiveSeasonResetPush(SeasonReset reset)
    {
        if (reset.Player == null)
            return;

        var before = Trophies;
        using (Account.Hold())
        {
            SeasonRules.TakeOver(Account, reset);
            Deltas = (Trophies - before, SeasonMaxTrophiesDelta, Trophies - before);
            _isUpdatedBySeasonReset = true;
            Caches.SeasonCache.NoteChange();
        }

        KeepSeasonMaximum();
    }

    /// <summary>The player has come to a league that has not been celebrated.</summary>
    public bool HasReachedNewLeague() => League > FirstLeague && PlayerPreferences.CheckNewLeagueUnlocked(League);

    public void SetReachedNewLeague()
    {
        NoteLeagues(League);
        Session.ReachedNewLeague = true;
    }

    /// <summary>The player has nothing more to celebrate in a league and those below it, to which he may fall back.</summary>
    internal static void NoteLeagues(int highest)
    {
        for (var league = highest; league > FirstLeague; league--)
            PlayerPreferences.UnlockNewLeague(league);
    }

    /// <summary>True while the player has yet to see the rankings.</summary>
    public bool HasSeenLeaderBoards() => TutorialStep == MetagameTutorialStepType.Complete && PlayerPreferences.CheckHasSeenLeaderBoards();

    /// <summary>The seconds until the player may choose another name; below zero once he may.</summary>
    public long GetRemainingTimeToChangeName() => (long)Data.ChangeNameAvailableAt - Clock.Now();

    /// <summary>Forgets a notice that does not keep the player out.</summary>
    public void ClearBanIfApplicable()
    {
        if (Ban == null || Ban.Action == Banned)
            return;

        Data.Ban = null;
        Account.Player.Touch();
    }

    /// <summary>True when the n-th reward of the trophy road, counted from 0, waits for the player.</summary>
    public bool IsRewardCollectible(int rewardIndex) =>
        TrophyRoadRules.GetRoad(Account).Where(static item => item.Rewards.Count > 0).ElementAtOrDefault(rewardIndex) is { } item && TrophyRoadRules.IsCollectible(Account, item);

    /// <summary>How much of the league's part of the trophy road the player has covered, now and at the season's best.</summary>
    public (float Trophies, float SeasonMaxTrophies) ItemsPercentage() =>
        ItemsPercentage(Config.TrophyRoadConfig.GetItemsForLeague(League, Account.GetTrophyRoadRevampGroup()));

    /// <inheritdoc cref="ItemsPercentage()"/>
    public (float Trophies, float SeasonMaxTrophies) ItemsPercentage(IReadOnlyList<TrophyRoadItem> items) =>
        (TrophyRoadRules.GetProgress(Account, League, Trophies, items), TrophyRoadRules.GetProgress(Account, League, SeasonMaxTrophies, items));

    private string GetExternalAccount(string platform) => Data.ExternalAccounts.TryGetValue(platform, out var id) ? id : "";

    private void KeepSeasonMaximum() => PlayerPreferences.SetMaxTrophies(SeasonMaxTrophies);
}
