using Game.Account.Routes;
using Protos;

namespace Game.Account.TowerOfFortune;

/// <summary>Lets players climb the tower of fortune.</summary>
[Routes("metagame.towerOfFortuneHandler")]
public interface ITowerOfFortune
{
    Task<TofInstanceAnswer> GetPlayerTowerOfFortune();

    /// <summary>Charges for a climb, and begins it.</summary>
    Task<DefaultAnswer> StartTowerOfFortune();

    /// <summary>Opens a door.</summary>
    /// <returns>What was behind it, a bomb for the guard; then what is behind the others that can be opened.</returns>
    Task<RewardList> ChooseCard();

    /// <summary>Charges for another try, after the guard.</summary>
    Task<DefaultAnswer> ContinuePlaying();

    /// <summary>Ends a climb.</summary>
    /// <returns>What the player takes home.</returns>
    Task<RewardList> FinishTowerOfFortune(DefaultBoolArgs losesRewards);
}
