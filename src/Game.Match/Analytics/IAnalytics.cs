using System.Numerics;

namespace Game.Match.Analytics;

/// <summary>Takes in what is worth knowing about how the game is played.</summary>
public interface IAnalytics : INetworkAnalytics
{
    /// <summary>The server corrected the local player's position.</summary>
    void MovementDesync(int tick, float positionError, string character, int ping, string matchId);

    /// <summary>The others stand still because no movement arrives.</summary>
    void PlayersFreezingInGameplay(int ping);

    /// <summary>An arena has loaded.</summary>
    /// <param name="loadTime">From the start of the loading to the second frame after it, in milliseconds.</param>
    void OnLoadGameplayScene(string sceneName, long loadTime, bool useAsyncLoad);

    void CollectWeapon(string matchId, string weaponName, string weaponRarity, Vector2 position, int matchTick, bool isSuccess);

    /// <summary>The local player chose where to land.</summary>
    void LandingAction(string matchId, Vector2 position, Vector2 chosenPosition);

    /// <summary>The local player was healed by something in the arena.</summary>
    void HealAction(string matchId, int amount, string origin, int matchTick);
}
