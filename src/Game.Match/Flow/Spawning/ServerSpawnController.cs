using Engine.Network;
using Game.Platform.Objects;

namespace Game.Match.Flow;

/// <summary>The only way by which a server spawns and removes networked objects of a match.</summary>
/// <remarks>The local client of a host gets no spawn messages. The setup that a client does for new objects runs here.</remarks>
public static partial class ServerSpawnController
{
    [Dependency] private static partial State Shared { get; }

    private const int HostUnspawnMilliseconds = 50;

    [Dependency] private static partial NetworkServer Server { get; }

    private static Dictionary<Guid, ObjectSetup> Setups => Shared.Setups;

    private static HashSet<SceneObject> Leaving => Shared.Leaving;

    /// <summary>Registers the client's setup of a template's objects, for hosts. The first registration stays.</summary>
    public static void AddObjectSetup(Guid templateId, Action<SceneObject> setup, Action<SceneObject>? unspawn) =>
        Setups.TryAdd(templateId, new ObjectSetup(setup, unspawn));

    public static void SpawnObject(SceneObject sceneObject)
    {
        SpawnPlayer(sceneObject);
        Server.Spawn(sceneObject);
    }

    /// <summary>Prepares a player's object. The caller spawns it together with its connection.</summary>
    public static void SpawnPlayer(SceneObject sceneObject)
    {
        FinishUnspawn(sceneObject);
        if (Server.LocalClientActive && FindSetup(sceneObject) is { } found)
            found.Setup(sceneObject);
    }

    /// <summary>Removes an object after the time in which its end is shown. Clients that come near meanwhile do not receive it.</summary>
    public static void UnSpawn(SceneObject sceneObject, int delayInMilliseconds)
    {
        if (delayInMilliseconds == 0)
        {
            UnSpawn(sceneObject);
            return;
        }

        sceneObject.GetComponent<NetworkIdentity>()!.IsFading = true;
        Later(UnSpawn, sceneObject, delayInMilliseconds).Forget();
    }

    public static void UnSpawn(SceneObject? sceneObject)
    {
        if (!sceneObject.Exists())
            return;

        if (!Server.LocalClientActive || FindSetup(sceneObject)?.Unspawn is not { } unspawn)
        {
            NotifyUnspawn(sceneObject);
            Server.Destroy(sceneObject);
            return;
        }

        if (!Leaving.Add(sceneObject))
            return;

        NotifyUnspawn(sceneObject);

        // Delayed, because calls that are on the way to the host's own client still have to find the object.
        Later(FinishUnspawn, sceneObject, HostUnspawnMilliseconds).Forget();
        unspawn(sceneObject);
    }

    public static void Clear() => Setups.Clear();

    private static void NotifyUnspawn(SceneObject sceneObject)
    {
        foreach (var observer in sceneObject.Each<IUnspawnObserver>())
            Guard.Run(observer.OnUnspawn);
    }

    /// <summary>Takes a removed object off the network. A pooled object may be spawned again before the delay ends.</summary>
    private static void FinishUnspawn(SceneObject sceneObject)
    {
        if (Leaving.Remove(sceneObject))
            Server.Unspawn(sceneObject);
    }

    private static ObjectSetup? FindSetup(SceneObject sceneObject) =>
        sceneObject.GetComponent<NetworkIdentity>() is { } identity ? Setups.GetValueOrDefault(identity.TemplateId) : null;

    private static async Task Later(Action<SceneObject> action, SceneObject sceneObject, int milliseconds)
    {
        await GameTask.Delay(milliseconds / 1000.0);
        action(sceneObject);
    }

    private sealed record ObjectSetup(Action<SceneObject> Setup, Action<SceneObject>? Unspawn);

    private sealed class State
    {
        public Dictionary<Guid, ObjectSetup> Setups { get; } = [];
        public HashSet<SceneObject> Leaving { get; } = [];
    }
}

/// <summary>Component that is notified on the server before its object leaves the match.</summary>
/// <remarks>In <c>OnDestroy</c>, the object has no network id any more, so it no longer finds what belongs to it.</remarks>
public interface IUnspawnObserver
{
    void OnUnspawn();
}
