using Game.Match.Players;
using Game.Match.Visibility;

namespace Game.Match.Flow;

/// <summary>Lets team mates see each other at any distance.</summary>
internal static class TeamSight
{
    public static void Share(SceneObject player, List<SceneObject> team)
    {
        foreach (var mate in team)
        {
            if (!mate.Exists() || mate == player)
                continue;

            Show(mate, player);
            Show(player, mate);
        }
    }

    /// <summary>Takes the sight of a former team from a player who moves to another one, and the other way round.</summary>
    public static void End(SceneObject player, List<SceneObject> team)
    {
        foreach (var mate in team)
        {
            if (!mate.Exists() || mate == player)
                continue;

            Hide(mate, player);
            Hide(player, mate);
        }
    }

    /// <summary>Sends an object to an observer at any distance.</summary>
    public static void Show(SceneObject shown, SceneObject observer)
    {
        if (shown.GetComponent<NetworkProximityController>() is { } proximity && observer.GetComponent<Engine.Network.NetworkIdentity>() is { } identity)
            proximity.AddForcedObserver(identity.NetId);
    }

    private static void Hide(SceneObject shown, SceneObject observer) =>
        shown.GetComponent<NetworkProximityController>()?.RemoveForcedObserver(observer.GetComponent<Engine.Network.NetworkIdentity>()!.NetId);
}
