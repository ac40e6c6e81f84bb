using Game.Account.Routes;
using Protos;

namespace Game.Account.Cheats;

/// <summary>Cheats for the player's own account, on servers that allow them.</summary>
[Routes("metagame.cheatsHandler")]
public interface ICheats
{
    /// <summary>Gives the player one reward of each kind.</summary>
    Task<RewardList> GiveMultipleRewards();

    /// <summary>Gives the player the named rewards that the account can use. Open choices are drawn at random.</summary>
    /// <returns>The rewards given.</returns>
    Task<RewardList> GiveRewards(RewardList wanted);

    /// <summary>Changes the player's ad segment until the next login.</summary>
    /// <param name="segment">An <see cref="Ads.AdsSegment"/>.</param>
    Task<DefaultAnswer> SetAdsSegment(DefaultInt32Args segment);

    /// <summary>Adds trophies to the player's own, or takes them if the number is negative.</summary>
    Task<DefaultAnswer> GiveTrophies(DefaultInt32Args trophies);

    /// <summary>Brings the player to the beginning of a league.</summary>
    Task<DefaultAnswer> GoToLeague(DefaultInt32Args league);

    /// <summary>Gives the player all animals, or only the one that he plays, and brings them to a level.</summary>
    Task<DefaultAnswer> UnlockCharacters(UnlockCharactersCheatArgs args);

    /// <summary>Takes the instincts of an animal away; an empty id stands for all animals.</summary>
    Task<DefaultAnswer> RemovePrimalInstincts(DefaultArgs charId);

    /// <summary>Counts each task of the live events that run as done once.</summary>
    Task<DefaultAnswer> WinPointsInEvents();

    /// <summary>Does the same as <see cref="WinPointsInEvents"/> for some other players, chosen at random.</summary>
    Task<DefaultAnswer> WinPointsInEventsForOthers();

    /// <summary>Does the same as <see cref="GiveTrophies"/> for some other players, chosen at random.</summary>
    Task<DefaultAnswer> GiveTrophiesToOthers(DefaultInt32Args trophies);

    /// <summary>Changes the player's progress on the saga map. Its rewards wait to be claimed.</summary>
    /// <param name="cheat">A <see cref="SagaMapCheat"/>.</param>
    Task<DefaultAnswer> ChangeSagaMap(DefaultInt32Args cheat);

    /// <summary>Sets how many ads the player has watched on the road of rewards for ads. It brings no rewards.</summary>
    Task<DefaultAnswer> SetWatchedAds(DefaultInt32Args count);

    /// <summary>Replaces all offers by new ones, even those that are made only once.</summary>
    Task<DefaultAnswer> RenewOffers();
}
