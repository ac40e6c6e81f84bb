using System.Numerics;

namespace Game.Match.Analytics;

/// <summary>Reports nothing: for servers, for programs without a collector, and as the base of whoever wants to hear of little.</summary>
public class SilentAnalytics : IAnalytics
{
    public virtual void MovementDesync(int tick, float positionError, string character, int ping, string matchId)
    {
    }

    public virtual void PlayersFreezingInGameplay(int ping)
    {
    }

    public virtual void OnLoadGameplayScene(string sceneName, long loadTime, bool useAsyncLoad)
    {
    }

    public virtual void CollectWeapon(string matchId, string weaponName, string weaponRarity, Vector2 position, int matchTick, bool isSuccess)
    {
    }

    public virtual void LandingAction(string matchId, Vector2 position, Vector2 chosenPosition)
    {
    }

    public virtual void HealAction(string matchId, int amount, string origin, int matchTick)
    {
    }
}
