using Engine;
using Engine.Network;

namespace Game.Match.Flow;

/// <summary>The one way by which a server puts networked objects into a match and takes them out again.</summary>
/// <remarks>A client inside the server's program hears of no spawns: what it would do for them runs here.</remarks>
public static class ServerSpawnController
{
    private const int HostUnspawnDelay = 50;

    private static NetworkServer Server => Runtime.Current.Get<NetworkServer>();

    private static Dictionary<Guid, ObjectSetup> Setups => Runtime.Current.Get<State>().Setups;

    /// <summary>Sets what a host does for objects of a template; the first registration stays.</summary>
    public static void AddObjectSetup(Guid templateId, Action<SceneObject> setup, Action<SceneObject>? unspawn) =>
        Setups.TryAdd(templateId, new ObjectSetup(setup, unspawn));

    public static void SpawnObject(SceneObject sceneObject)
    {
        SpawnPlayer(sceneObject);
        Server.Spawn(sceneObject);
    }

    /// <summary>Prepares a player's object, which is spawned together with its connection.</summary>
    public static void SpawnPlayer(SceneObject sceneObject)
    {
        if (Server.LocalClientActive && FindSetup(sceneObject) is { } found)
            found.Setup(sceneObject);
    }

    public static void UnSpawn(SceneObject sceneObject, int delayInMilliseconds)
    {
        if (delayInMilliseconds == 0)
            UnSpawn(sceneObject);
        else
            Later(() => UnSpawn(sceneObject), delayInMilliseconds);
    }

    public static void UnSpawn(SceneObject? sceneObject)
    {
        if (!sceneObject.Exists())
            return;

        if (!Server.LocalClientActive)
        {
            Server.Destroy(sceneObject);
            return;
        }

        if (FindSetup(sceneObject)?.Unspawn is not { } unspawn)
        {
            Server.Destroy(sceneObject);
            return;
        }

        // What the callback puts into a pool may be spawned anew meanwhile, and then stays.
        var netId = NetIdOf(sceneObject);
        Later(() => UnspawnSame(sceneObject, netId), HostUnspawnDelay);
        unspawn(sceneObject);
    }

    public static void Clear() => Setups.Clear();

    private static void UnspawnSame(SceneObject sceneObject, uint netId)
    {
        if (sceneObject.Exists() && NetIdOf(sceneObject) == netId)
            Server.Unspawn(sceneObject);
    }

    private static uint NetIdOf(SceneObject sceneObject) =>
        sceneObject.GetComponent<NetworkIdentity>() is { } identity ? identity.NetId : 0;

    private static ObjectSetup? FindSetup(SceneObject sceneObject) =>
        sceneObject.GetComponent<NetworkIdentity>() is { } identity ? Setups.GetValueOrDefault(identity.TemplateId) : null;

    private static async void Later(Action action, int milliseconds)
    {
        await GameTask.Delay(milliseconds / 1000.0);
        Guard.Run(action);
    }

    private sealed record ObjectSetup(Action<SceneObject> Setup, Action<SceneObject>? Unspawn);

    private sealed class State
    {
        public Dictionary<Guid, ObjectSetup> Setups { get; } = [];
    }
}
