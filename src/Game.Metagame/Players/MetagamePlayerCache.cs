using Game.Account.Leagues;
using Game.Account.Players;
using Game.Account.TrophyRoad;
using Game.Platform.Preferences;
using Protos;

namespace Game.Metagame.Players;

/// <summary>The player: his name, trophies, league, gold and gems.</summary>
public sealed class MetagamePlayerCache : MetagameCache<MetagamePlayerCache, DataPlayer>
{
    private bool _isUpdatedBySeasonReset;

    public MetagamePlayerCache(MetagameCacheCollection caches) : base(caches) => Wallet.GoldSpent += static amount => PlayerPreferences.SoftExpenditure += amount;

    /// <summary>What the player can pay with, and how that changes.</summary>
    public Wallet Wallet => Account.Wallet;

    public int Gold => Wallet.Gold;
    public int Gems => Wallet.Gems;
    public int ClanTickets => Wallet.ClanTickets;
    public bool IsInDebt => Wallet.IsInDebt;

    public string PublicId => Data.Id;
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

    public int Trophies => (int)Data.Trophies;
    public int MaxTrophies => Math.Max(Trophies, (int)Data.MaxTrophies);
    public int SeasonMaxTrophies => Math.Max(Trophies, (int)Data.SeasonMaxTrophies);
    public int TrophyRoadClaimed => (int)Data.TrophyRoadClaimed;
    public int League => (int)Data.League;
    public int MaxLeague => Config.LeagueConfig.GetLeagueForScore(MaxTrophies);

    /// <summary>What the last change of trophies came to; none once the screens have shown it.</summary>
    public int TrophiesDelta { get; private set; }

    /// <inheritdoc cref="TrophiesDelta"/>
    public int SeasonMaxTrophiesDelta { get; private set; }

    /// <summary>What the trophy road has not shown yet of the last change.</summary>
    public int LastTrophiesDelta { get; private set; }

    public int PositionOnLastMatch { get; set; }

    /// <summary>Counted from the worst place.</summary>
    public int PositionOnLastMatchFromLast { get; set; }

    public override void UpdateCache(DataPlayer? data)
    {
        base.UpdateCache(data);
        KeepSeasonMaximum();
    }

    /// <summary>Takes in what a match has brought or cost, as the server does.</summary>
    public void UpdateTrophiesAndLeague(int deltaTrophies)
    {
        // The reset that has just arrived counts this match already.
        if (_isUpdatedBySeasonReset && Caches.SeasonCache.HasSeasonChangedRecently())
        {
            _isUpdatedBySeasonReset = false;
            return;
        }

        var before = SeasonMaxTrophies;
        (TrophiesDelta, LastTrophiesDelta) = (deltaTrophies, deltaTrophies);
        using (Account.Hold())
            LeagueRules.ChangeTrophies(Account, deltaTrophies);

        SeasonMaxTrophiesDelta = SeasonMaxTrophies - before;
        KeepSeasonMaximum();
    }

    public void ResetTrophiesDelta()
    {
        (TrophiesDelta, SeasonMaxTrophiesDelta) = (0, 0);
        NotifyObservers();
    }

    private string GetExternalAccount(string platform) => Data.ExternalAccounts.TryGetValue(platform, out var id) ? id : "";

    private void KeepSeasonMaximum() => PlayerPreferences.SetMaxTrophies(SeasonMaxTrophies);
}
