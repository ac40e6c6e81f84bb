/*
 * Gives one participant of a test match a runtime of its own, with a private folder, a repeatable
 * random source and a transport on the shared simulated network. Whatever depends on the current
 * runtime goes through Run, which enters this side's runtime for the length of one call.
 * MatchWorld constructs a side, runs the test's preparation, and then calls SetupCore. Templates
 * are kept by name, so that the server can instantiate what every side has registered under the
 * same name.
 */
using System.Collections.Concurrent;
using System.Numerics;
using Engine.Network;
using Game.Match.Animals;
using Game.Match.Arena;
using Game.Match.Configuration;
using Game.Match.Flow;
using Game.Match.Hosting;
using Game.Match.Network;
using Game.Match.Rulesets;
using Game.Match.Simulation;
using Game.Match.Visibility;

namespace Game.Match.Tests;

/// <summary>The server or one client of a <see cref="MatchWorld"/>, with its own runtime.</summary>
public sealed class MatchSide : IDisposable
{
    private readonly Dictionary<string, SceneObject> _templates = [];
    /// <summary>
    /// Errors are kept apart from the full log, since MatchWorld enumerates them after each frame.
    /// A concurrent queue allows that while entries are still being added.
    /// </summary>
    private readonly ConcurrentQueue<LogEntry> _errors = new();

    internal MatchSide(IRealClock clock, SimulatedNetwork network)
    {
        // A new folder for each side keeps sides and parallel tests from sharing files. It serves
        // as persistent and cache folder alike, so Dispose has only one to delete.
        var folder = Path.Combine(Path.GetTempPath(), $"thicket-{Guid.NewGuid():N}");
        Runtime = new Runtime(new RuntimeOptions { PersistentFolder = folder, CacheFolder = folder, MadeFolder = MadeFiles.Folder, RealClock = clock }) { Random = new RandomSource(7) };
        Runtime.Log.Received += entry =>
        {
            Log.Add(entry);
            if (entry.Type >= LogType.Error)
                _errors.Enqueue(entry);
        };
        Runtime.Set(network.CreateTransport());
        Runtime.Get<NetworkSession>();
        ContentTypes.Include(typeof(GameCore).Assembly);
    }

    public Runtime Runtime { get; }

    /// <summary>The bundle from which this side loads its configuration: the test's own assets, and the game's content for all others.</summary>
    public MatchBundle Bundle { get; } = new();

    /// <summary>
    /// Instance is read inside this side's runtime, so the answer is this side's core and not that
    /// of the caller's runtime.
    /// </summary>
    public GameCore Core => Run(static () => GameCore.Instance!);

    public int Tick => Core.GameLoop.Tick;

    public NetworkServer NetworkServer => Runtime.Get<NetworkServer>();

    public NetworkClient NetworkClient => Runtime.Get<NetworkClient>();

    /// <summary>The server's connection to this side; null for a dedicated server itself.</summary>
    public NetworkConnection? Connection { get; internal set; }

    public List<LogEntry> Log { get; } = [];

    public IReadOnlyCollection<LogEntry> Errors => _errors;

    /// <summary>Runs the action in this side's runtime.</summary>
    public void Run(Action action)
    {
        // The using block leaves the runtime even when the action throws, as a failed assertion
        // does.
        using (Runtime.Enter())
            action();
    }

    public T Run<T>(Func<T> function)
    {
        using (Runtime.Enter())
            return function();
    }

    /// <summary>This side's copy of a networked component, which must be there.</summary>
    public T Find<T>(T component) where T : NetworkBehaviour
    {
        var found = TryFind(component);
        return found.Exists() ? found : throw new InvalidOperationException($"This side does not know {component.Name}.");
    }

    /// <summary>
    /// The NetId names the same object on all sides, so a component of one side leads to its
    /// counterpart here. The result is null if this session does not know the object, or if the
    /// object has no T.
    /// </summary>
    public T? TryFind<T>(T component) where T : NetworkBehaviour =>
        Runtime.Get<NetworkSession>().Find(component.NetId) is { } identity ? identity.GetComponent<T>() : null;

    public void Dispose()
    {
        Runtime.Dispose();
        // This comes before the folder is deleted, while the files in it can still be read.
        MadeFiles.Keep(Runtime.Options);
        if (Directory.Exists(Runtime.Options.PersistentFolder))
            Directory.Delete(Runtime.Options.PersistentFolder, recursive: true);
    }

    /// <summary>
    /// isClient is tested first: without it the side becomes a dedicated server, with it alone a
    /// client, and with both flags a host.
    /// </summary>
    internal void SetupCore(bool isServer, bool isClient, Action<RulesetData>? rules) =>
        Run(() =>
        {
            var ruleset = new RulesetData { RulesetName = "test", UseCustomRandomSeed = true, Seed = 1 };
            // The test's rules run after the defaults, so they can replace even the seed, and
            // before the copies, so that these contain the changes.
            rules?.Invoke(ruleset);
            var config = new GameConfig(Bundle) { ActualRuleset = ruleset };
            var factory = new MatchObjectFactory(Bundle);
            var referee = new MatchRefereeHolder();
            var redZone = new RedZoneHolder();
            var core = GameCore.Instance!;
            if (!isClient)
                core.SetupServer(config, ruleset.Copy(), factory, new GameNetworkServer(new ScriptedCluster(), new QuenzaRoomRemote()), referee, redZone);
            else if (!isServer)
                core.SetupClient(config, ruleset.Copy(), factory, new MatchClient(), referee, redZone);
            else
                core.SetupLocal(config, factory, ruleset.Copy(), new GameNetworkServer(new ScriptedCluster(), new QuenzaRoomRemote()), new MatchClient(), referee, redZone);
        });

    internal void Register(string name, Action<SceneObject> build)
    {
        var template = SceneObject.CreateTemplate(name);
        // The identity is there before build runs, so components added by build can already find
        // it.
        template.AddComponent<NetworkIdentity>();
        build(template);
        Register(template);
    }

    internal void Register(SceneObject template)
    {
        // In these small matches, all clients see all objects, even clients without a player.
        template.GetComponent<NetworkProximityController>()?.DestroyNow();
        // A second template of the same name replaces the first in this table.
        _templates[template.Name] = template;
        NetworkClient.RegisterTemplate(template);
    }

    internal SceneObject Instantiate(string template, Vector3 position) => _templates[template].Instantiate(position, Quaternion.Identity);
}
