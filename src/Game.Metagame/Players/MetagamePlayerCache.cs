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

/// <summary>The player's name, trophies, league, gold and gems.</summary>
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

    /// <summary>The player's currencies.</summary>
    public Wallet Wallet => Account.Wallet;

    public int Gold => Wallet.Gold;
    public int Gems => Wallet.Gems;
    public int ClanTickets => Wallet.ClanTickets;
    public bool IsInDebt => Wallet.IsInDebt;

    public string PublicId => Data.Id;

    /// <summary>The part of the id that is shown to players, for example when they contact support.</summary>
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

    /// <summary>True if clan members do not see that this player has bought them a package.</summary>
    public bool AnonymousClanPurchases => Data.AnonymousPurchases;

    /// <summary>The player's open request to the clan for help with a chest; null if there is none.</summary>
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

    /// <summary>True if the server has replaced the player's name, for example because it was offensive.</summary>
    public bool NameSanitized => Data.NameSanitized;

    public int ChangeNameCount => (int)Data.ChangeNameCount;

    /// <summary>The price of the next change of name, in gems.</summary>
    public int ChangeNamePrice => NameRules.GetPrice(Account);

    public bool IsChangeNameAvailable => GetRemainingTimeToChangeName() < 0;

    /// <summary>True if the player should be asked to choose a name.</summary>
    public bool ShouldChangeName => NameSanitized || (IsChangeNameAvailable && Trophies > TrophiesOfNamelessPlayers && NameRules.IsRandomName(Name));

    public int Trophies => (int)Data.Trophies;
    public int MaxTrophies => Math.Max(Trophies, (int)Data.MaxTrophies);
    public int SeasonMaxTrophies => Math.Max(Trophies, (int)Data.SeasonMaxTrophies);

    /// <summary>True if the player has learnt the game, perhaps on another device.
    /// Beginners cannot win this many trophies in their first matches.</summary>
    public bool IsExperienced => MaxTrophies >= TrophiesOfExperience;

    public int League => (int)Data.League;
    public int MaxLeague => Config.LeagueConfig.GetLeagueForScore(MaxTrophies);

    /// <summary>The latest change of trophies; 0 once the screens have shown it.</summary>
    public int TrophiesDelta => Deltas.Trophies;

    /// <inheritdoc cref="TrophiesDelta"/>
    public int SeasonMaxTrophiesDelta => Deltas.SeasonMaxTrophies;

    /// <summary>The latest change of trophies; 0 once the trophy road has shown it.</summary>
    public int LastTrophiesDelta => Deltas.OnRoad;

    public int PositionOnLastMatch { get; set; }

    /// <summary>The place in the last match, counted from the last place.</summary>
    public int PositionOnLastMatchFromLast { get; set; }

    /// <summary>The trophies up to which the player has claimed the rewards of the trophy road.</summary>
    public int TrophyRoadClaimed => (int)Data.TrophyRoadClaimed;

    public bool HasRewardToCollect => TrophyRoadRules.FindNextReward(Account) != null;

    /// <summary>The energy that matches of the special event cost; null if the player has none.</summary>
    public EventEnergy? EventEnergy => Data.EventEnergy;

    public uint EventEnergyAmount => EventEnergy?.Amount ?? 0;
    public bool HasEnoughEnergyToEvent => EventEnergyRules.HasEnough(Account, Clock.Now());

    /// <summary>True if the client should request new energy, because time has passed or another event has begun.</summary>
    public bool IsEventEnergyRefillDue =>
        Account.HasSpecialEvents
        && Caches.UnlockedFeaturesCache.IsFeatureEnabled(Config.Source.ConfigEvents?.FeatureUnlocked)
        && EventEnergyRules.IsRefillDue(Account, Clock.Now());

    /// <summary>The seconds until the player gets more energy.</summary>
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

    /// <summary>Applies the result of a match to the account, in the same way as the server.</summary>
    /// <param name="gold">The gold from the match, without bonuses.</param>
    /// <param name="isPayingEnergy">True if the match belonged to the special event, which costs energy.</param>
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

    /// <summary>Adds the trophies of a match to the player and the selected character, or subtracts them.</summary>
    public void UpdateTrophiesAndLeague(int deltaTrophies)
    {
        // The season reset that has just arrived already contains this match.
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

    /// <summary>Applies the server's changes at the end of a season.</summary>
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

    /// <summary>True if the player has reached a league whose celebration has not been shown yet.</summary>
    public bool HasReachedNewLeague() => League > FirstLeague && PlayerPreferences.CheckNewLeagueUnlocked(League);

    public void SetReachedNewLeague()
    {
        NoteLeagues(League);
        Session.ReachedNewLeague = true;
    }

    /// <summary>Marks the celebrations of a league and all lower ones as shown. The player may fall back to a lower league.</summary>
    internal static void NoteLeagues(int highest)
    {
        for (var league = highest; league > FirstLeague; league--)
            PlayerPreferences.UnlockNewLeague(league);
    }

    /// <summary>Despite its name, true as long as the player has not seen the leaderboards.</summary>
    public bool HasSeenLeaderBoards() => TutorialStep == MetagameTutorialStepType.Complete && PlayerPreferences.CheckHasSeenLeaderBoards();

    /// <summary>The seconds until the player may change the name again; negative if it is possible now.</summary>
    public long GetRemainingTimeToChangeName() => (long)Data.ChangeNameAvailableAt - Clock.Now();

    /// <summary>Removes a notice from an operator, unless it is a ban.</summary>
    public void ClearBanIfApplicable()
    {
        if (Ban == null || Ban.Action == Banned)
            return;

        Data.Ban = null;
        Account.Player.Touch();
    }

    /// <summary>True if the player can claim this reward of the trophy road.</summary>
    /// <param name="rewardIndex">The reward's number on the road, from 0.</param>
    public bool IsRewardCollectible(int rewardIndex) =>
        TrophyRoadRules.GetRoad(Account).Where(static item => item.Rewards.Count > 0).ElementAtOrDefault(rewardIndex) is { } item && TrophyRoadRules.IsCollectible(Account, item);

    /// <summary>The player's progress within the league's part of the trophy road,
    /// from 0 to 1, by the present and by the season's highest trophies.</summary>
    public (float Trophies, float SeasonMaxTrophies) ItemsPercentage() =>
        ItemsPercentage(Config.TrophyRoadConfig.GetItemsForLeague(League, Account.GetTrophyRoadRevampGroup()));

    /// <inheritdoc cref="ItemsPercentage()"/>
    public (float Trophies, float SeasonMaxTrophies) ItemsPercentage(IReadOnlyList<TrophyRoadItem> items) =>
        (TrophyRoadRules.GetProgress(Account, League, Trophies, items), TrophyRoadRules.GetProgress(Account, League, SeasonMaxTrophies, items));

    private string GetExternalAccount(string platform) => Data.ExternalAccounts.TryGetValue(platform, out var id) ? id : "";

    private void KeepSeasonMaximum() => PlayerPreferences.SetMaxTrophies(SeasonMaxTrophies);
}
