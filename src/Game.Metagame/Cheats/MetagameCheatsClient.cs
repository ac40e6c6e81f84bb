using Game.Account.Ads;
using Game.Account.Cheats;
using Game.Account.Routes;
using Game.Metagame.Rewards;
using Protos;

namespace Game.Metagame.Cheats;

/// <summary>Sends cheats for testers. Normal servers refuse them.</summary>
public sealed partial class MetagameCheatsClient
{
    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial MetagameRewardClient Rewards { get; }
    [Dependency] private static partial ICheats Cheats { get; }

    /// <summary>Gives the player one reward of each kind.</summary>
    /// <exception cref="RequestException">The server allows no cheats.</exception>
    public async Task<CollectedRewards> GiveMultipleRewards() => Rewards.AddRewardsToCaches(Caches, (await Cheats.GiveMultipleRewards()).Rewards);

    /// <inheritdoc cref="ICheats.GiveRewards"/>
    /// <exception cref="RequestException">The server allows no cheats, or does not know one of the rewards.</exception>
    public async Task<CollectedRewards> GiveRewards(IEnumerable<Reward> wanted) =>
        Rewards.AddRewardsToCaches(Caches, (await Cheats.GiveRewards(new RewardList { Rewards = { wanted } })).Rewards);

    /// <inheritdoc cref="ICheats.SetAdsSegment"/>
    /// <exception cref="RequestException">The server allows no cheats.</exception>
    public Task SetAdsSegment(AdsSegment segment) => Cheats.SetAdsSegment(new DefaultInt32Args { Parameter = (int)segment });

    /// <inheritdoc cref="ICheats.GiveTrophies"/>
    /// <exception cref="RequestException">The server allows no cheats.</exception>
    public Task GiveTrophies(int trophies) => Cheats.GiveTrophies(new DefaultInt32Args { Parameter = trophies });

    /// <inheritdoc cref="ICheats.GoToLeague"/>
    /// <exception cref="RequestException">The server allows no cheats, or there is no such league.</exception>
    public Task GoToLeague(int league) => Cheats.GoToLeague(new DefaultInt32Args { Parameter = league });

    /// <inheritdoc cref="ICheats.UnlockCharacters"/>
    /// <exception cref="RequestException">The server allows no cheats, or there is no such level.</exception>
    public Task UnlockCharacters(UnlockCharactersCheatArgs args) => Cheats.UnlockCharacters(args);

    /// <inheritdoc cref="ICheats.RemovePrimalInstincts"/>
    /// <exception cref="RequestException">The server allows no cheats.</exception>
    public Task RemovePrimalInstincts(string charId) => Cheats.RemovePrimalInstincts(new DefaultArgs { Parameter = charId });

    /// <inheritdoc cref="ICheats.WinPointsInEvents"/>
    /// <exception cref="RequestException">The server allows no cheats.</exception>
    public Task WinPointsInEvents() => Cheats.WinPointsInEvents();

    /// <inheritdoc cref="ICheats.WinPointsInEventsForOthers"/>
    /// <exception cref="RequestException">The server allows no cheats.</exception>
    public Task WinPointsInEventsForOthers() => Cheats.WinPointsInEventsForOthers();

    /// <inheritdoc cref="ICheats.GiveTrophiesToOthers"/>
    /// <exception cref="RequestException">The server allows no cheats.</exception>
    public Task GiveTrophiesToOthers(int trophies) => Cheats.GiveTrophiesToOthers(new DefaultInt32Args { Parameter = trophies });

    /// <inheritdoc cref="ICheats.ChangeSagaMap"/>
    /// <exception cref="RequestException">The server allows no cheats, or the player has no saga map.</exception>
    public Task ChangeSagaMap(SagaMapCheat cheat) => Cheats.ChangeSagaMap(new DefaultInt32Args { Parameter = (int)cheat });

    /// <inheritdoc cref="ICheats.SetWatchedAds"/>
    /// <exception cref="RequestException">The server allows no cheats, or the player sees no ads.</exception>
    public Task SetWatchedAds(int count) => Cheats.SetWatchedAds(new DefaultInt32Args { Parameter = count });

    /// <inheritdoc cref="ICheats.RenewOffers"/>
    /// <exception cref="RequestException">The server allows no cheats.</exception>
    public Task RenewOffers() => Cheats.RenewOffers();
}
