using Engine.Network;

namespace Game.Match.Network;

/// <summary>Finds the objects of a match by their network ids.</summary>
public static partial class GameNetworkHelper
{
    [Dependency] private static partial NetworkSession Session { get; }

    /// <summary>The object with a network id; null while it is not spawned on this machine.</summary>
    public static SceneObject? GetObjectFromNetIdValue(uint netId) =>
        Session.Find(netId) is { } identity ? identity.SceneObject : null;

    public static T? GetObjectFromNetIdValue<T>(uint netId) where T : class
    {
        var found = GetObjectFromNetIdValue(netId);
        return found.Exists() ? found.GetComponent<T>() : null;
    }
}
