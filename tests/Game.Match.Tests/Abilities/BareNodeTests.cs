/*
 * Builds one small graph for each concrete node type that reflection finds in the game's assembly,
 * fills in only what FindNeeds returns, and checks that nothing fails. FindAll's array fixes the
 * numbering: Open writes the type at index i as graph i, so a failure can be traced to its type.
 * Steps go through RunAbility on the server and then on the client, while values and callbacks are
 * called directly on a run from NewRun. Each test gathers failures over its whole loop and asserts
 * once at the end.
 */
using System.Numerics;
using System.Reflection;
using Game.Match.Abilities;
using Game.Match.Health;
using Game.Match.Simulation;
using Game.Match.Status;
using Game.Match.Weapons;

namespace Game.Match.Tests.Abilities;

/// <summary>Authors of graphs leave most of a node's fields empty, and a node's target may leave the match at any moment.</summary>
public sealed class BareNodeTests
{
    /// <summary>
    /// xUnit creates a new instance for each test, so the list starts empty. Collecting instead of
    /// stopping at the first failure lets one test run name each broken node.
    /// </summary>
    private readonly List<string> _failures = [];

    [Fact]
    public void Steps_run_with_nothing_connected()
    {
        var nodes = FindAll<AbilityNodeBase>();
        using var world = Open(nodes, static node => $"<AbilityGraphItem start='#it' isCancelable='true' soundDB='@Sounds'><flow>{node}</flow></AbilityGraphItem>");
        world.Match.ExpectsErrors = true;
        for (var i = 0; i < nodes.Length; i++)
        {
            world.Run(i);
            world.Match.Clients[0].Run(() => world.Own.RunAbility(i, null));
            world.Match.Ticks(2);
            // Skips the errors recorded so far: with 3 in the list, only those from index 3 on are
            // new. This holds because each error adds exactly one entry and nothing else in this
            // test adds to the list. An error that comes later than these two ticks is booked
            // under a later node.
            _failures.AddRange(world.Match.Errors.Skip(_failures.Count).Select(error => $"{nodes[i].Name}: {error}"));
        }

        Assert.Empty(_failures);
    }

    [Fact]
    public void Values_can_be_read_with_nothing_connected()
    {
        var nodes = FindAll<DataNodeBase>();
        using var world = Open(nodes, static node => $"<AbilityGraphItem><data>{node}<IntNode name='other'/></data><references><AddReferenceNode name='known' reference='#other'/></references></AbilityGraphItem>");
        foreach (var (side, abilities) in new[] { (world.Match.Server, world.Abilities), (world.Match.Clients[0], world.Own) })
        {
            side.Run(() =>
            {
                for (var i = 0; i < nodes.Length; i++)
                {
                    var run = NewRun(abilities, i);
                    var value = run.AbilityGraph.DataNodes[0];
                    Try(nodes[i].Name, () =>
                    {
                        // The reference goes first, since FindNeeds may have pointed the node
                        // under test at '#known', which it can then follow.
                        run.AbilityGraph.ReferenceNodes[0].Initialize(run);
                        value.Initialize(run);
                        // The nodes share no typed Value here, so it is read by reflection. A type
                        // without such a property is recorded as a failure as well.
                        value.GetType().GetProperty("Value")!.GetValue(value);
                    });
                }
            });
        }

        Assert.Empty(_failures);
    }

    [Fact]
    public void Callbacks_bear_any_target()
    {
        var nodes = FindAll<DamageDealtCallbackNode>();
        using var world = Open(nodes, static node => $"<AbilityGraphItem soundDB='@Sounds'><flow><DealDamageNode><onDamage>{node.Replace("name='it'", "", StringComparison.Ordinal)}</onDamage></DealDamageNode></flow></AbilityGraphItem>");
        world.Match.ExpectsErrors = true;
        var player = world.Match.Spawn<HealthController>("FoxController", position: new Vector3(0, 0, 4));
        var gone = world.Match.Spawn<HealthController>("FoxController", position: new Vector3(0, 0, 6));
        world.OnServer(() =>
        {
            var targets = new Dictionary<string, AffectedTarget>
            {
                ["nobody"] = default,
                ["a thing"] = AffectedTarget.GetTarget(new SceneObject("Thing")),
                ["a player"] = AffectedTarget.GetTarget(player.SceneObject),
                ["himself"] = AffectedTarget.GetTarget(world.Abilities.SceneObject),
                ["one who has gone"] = AffectedTarget.GetTarget(gone.SceneObject),
            };
            // The target was taken above, before this call, so the callbacks get one whose player
            // has already left.
            gone.SceneObject.DestroyNow();
            for (var i = 0; i < nodes.Length; i++)
            {
                var run = NewRun(world.Abilities, i);
                var callback = ((DealDamageNode)run.AbilityGraph.Abilities[0]).DamageDealtCallbacks[0];
                foreach (var (name, target) in targets)
                    Try($"{nodes[i].Name} on {name}", () => callback.OnDamageDealt(run, target));
            }
        });

        Assert.Empty(_failures);
    }

    private static Type[] FindAll<T>() => [.. typeof(T).Assembly.GetTypes().Where(static type => !type.IsAbstract && typeof(T).IsAssignableFrom(type))];

    private static AbilityWorld Open(Type[] nodes, Func<string, string> write) =>
        new(1, [.. nodes.Select(type => write($"<{type.Name} name='it' {FindNeeds(type)}/>"))]);

    /// <summary>
    /// Makes a run without going through RunAbility, so a test can call a single node itself. It
    /// reads GameCore.Config and is called only inside a side's Run.
    /// </summary>
    private static AbilitySystem.RunningInstance NewRun(AbilitySystem abilities, int graph) =>
        new(abilities, GameCore.Config.Find<AbilitySystemConfig>()!.GetAbilityWithId(graph)!);

    /// <summary>The fields without which a graph with this node cannot be loaded.</summary>
    private static string FindNeeds(Type type)
    {
        const BindingFlags any = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic;
        var fields = type.GetMembers(any).Where(static member => member.GetCustomAttribute<FieldAttribute>() != null).ToLookup(static member => (member as PropertyInfo)?.PropertyType ?? (member as FieldInfo)?.FieldType);
        // The first match wins, so the two special types come before the checks by field type, and
        // a node with both a reference and a filter gets only the reference.
        return type == typeof(LevelFloatValuesNode) ? "values='1'"
            : type == typeof(WeaponControllerSpawnNode) ? "controller='@Ball'"
            : fields.Contains(typeof(ReferenceData)) ? "reference='#known'"
            : fields.Contains(typeof(TargetFilterOptions)) ? "filter='@Foes'"
            : fields.Contains(typeof(StatusBehaviour)) ? "status='@SlowDownStatusBehaviour'"
            : "";
    }

    private void Try(string what, Action action)
    {
        // GetBaseException unwraps the TargetInvocationException that reflection puts around an
        // error from a Value getter.
        if (Record.Exception(action) is { } exception)
            _failures.Add($"{what}: {exception.GetBaseException()}");
    }
}
