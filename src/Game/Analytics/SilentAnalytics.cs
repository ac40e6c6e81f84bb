/*
 * Fulfils IAnalytics with empty methods, so that callers can report events without asking whether
 * anything collects them; the arguments are dropped, and no state is kept between calls.
 */
using System.Numerics;

namespace Game.Analytics;

/// <summary>Reports nothing: for servers, and for programs without a collector.</summary>
public sealed class SilentAnalytics : IAnalytics
{
    public void MovementDesync(int tick, float positionError, string character, int ping, string matchId)
    {
    }

    public void PlayersFreezingInGameplay(int ping)
    {
    }

    public void OnLoadGameplayScene(string sceneName, long loadTime, bool useAsyncLoad)
    {
    }

    public void CollectWeapon(string matchId, string weaponName, string weaponRarity, Vector2 position, int matchTick, bool isSuccess)
    {
    }
}
