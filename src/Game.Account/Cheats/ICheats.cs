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

    /// <summary>Finishes missions of the saga map, those of the chosen level first. Their rewards wait to be claimed.</summary>
    Task<DefaultAnswer> FinishSagaMapMissions(DefaultInt32Args count);
}
