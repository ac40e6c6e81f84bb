using Game.Account.Routes;
using Protos;

namespace Game.Account.TowerOfFortune;

/// <summary>Plays the tower of fortune.</summary>
[Routes("metagame.towerOfFortuneHandler")]
public interface ITowerOfFortune
{
    [Refreshes] Task<TofInstanceAnswer> GetPlayerTowerOfFortune();

    /// <summary>Pays for a climb and starts it.</summary>
    [Panics] Task<DefaultAnswer> StartTowerOfFortune();

    /// <summary>Opens a door.</summary>
    /// <returns>The reward behind it, or a bomb for the guard, followed by what is behind the other closed doors.</returns>
    [Panics] Task<RewardList> ChooseCard();

    /// <summary>Pays to go on after meeting the guard.</summary>
    [Panics] Task<DefaultAnswer> ContinuePlaying();

    /// <summary>Ends a climb.</summary>
    /// <returns>The rewards that the player gets.</returns>
    [Panics] Task<RewardList> FinishTowerOfFortune(DefaultBoolArgs losesRewards);
}
