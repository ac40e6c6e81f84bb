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

    /// <summary>Sends an object to an observer at any distance.</summary>
    public static void Show(SceneObject shown, SceneObject observer)
    {
        if (shown.GetComponent<NetworkProximityController>() is { } proximity && observer.GetComponent<Engine.Network.NetworkIdentity>() is { } identity)
            proximity.AddForcedObserver(identity.NetId);
    }
}
