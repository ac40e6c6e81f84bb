using Game.Account.Routes;
using Protos;

namespace Game.Account.TowerOfFortune;

/// <summary>Lets players climb the tower of fortune.</summary>
[Routes("metagame.towerOfFortuneHandler")]
public interface ITowerOfFortune
{
    [Refreshes] Task<TofInstanceAnswer> GetPlayerTowerOfFortune();

    /// <summary>Charges for a climb, and begins it.</summary>
    [Panics] Task<DefaultAnswer> StartTowerOfFortune();

    /// <summary>Opens a door.</summary>
    /// <returns>What was behind it, a bomb for the guard; then what is behind the others that can be opened.</returns>
    [Panics] Task<RewardList> ChooseCard();

    /// <summary>Charges for another try, after the guard.</summary>
    [Panics] Task<DefaultAnswer> ContinuePlaying();

    /// <summary>Ends a climb.</summary>
    /// <returns>What the player takes home.</returns>
    [Panics] Task<RewardList> FinishTowerOfFortune(DefaultBoolArgs losesRewards);
}
