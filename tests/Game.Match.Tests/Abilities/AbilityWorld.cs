using Game.Match.Abilities;
using Game.Match.Input;
using Game.Match.Instincts;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Status;

namespace Game.Match.Tests.Abilities;

/// <summary>
/// A match with one fox and the ability graphs of a test, numbered from 0. Graphs can use the templates "Ball" for throws and "Foes" as a
/// target filter. A "Hunter" is a fox with aiming hints, whose throws are visible.
/// </summary>
internal sealed class AbilityWorld : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("abilities").FullName;

    public AbilityWorld(int clients, params string[] graphs)
    {
        for (var i = 0; i < graphs.Length; i++)
            File.WriteAllText(Path.Combine(_folder, $"Graph{i}.xml"), graphs[i].Replace("<AbilityGraphItem", $"<AbilityGraphItem number='{i}'"));

        File.WriteAllText(
            Path.Combine(_folder, "Graphs.xml"),
            $"<AbilitySystemConfig abilityGraphItems='{string.Join(", ", Enumerable.Range(0, graphs.Length).Select(static i => $"@Graph{i}"))}'/>");

        File.WriteAllText(Path.Combine(_folder, "Ball.xml"), "<Template/>");
        File.WriteAllText(Path.Combine(_folder, "Sounds.xml"), "<AbilitySoundDB abilitySounds='Click'/>");
        File.WriteAllText(Path.Combine(_folder, "Clicks.xml"), "<AudioBank><cues><item name='Click'/></cues></AudioBank>");
        File.WriteAllText(Path.Combine(_folder, "Spittle.xml"), "<Template><SpitProjectileRenderer projectile='#drop'/><Object id='drop'/></Template>");
        File.WriteAllText(Path.Combine(_folder, "Foes.xml"), "<TargetFilterOptions layerMask='Player' affectEnemies='true' affectInvisible='true'/>");
        File.WriteAllText(Path.Combine(_folder, "EnemiesFirst.xml"), "<SkillPriorityOptions order='Enemy'/>");
        File.WriteAllText(Path.Combine(_folder, "Hunter.xml"), "<Template template='@FoxController'><SnapHintController targetFilterOptions='@Foes' skillPriorityOptions='@EnemiesFirst' slotType='FirstWeapon'/><Courage key='courage'/><PrimalInstinctsController/><AbilitySystemProjectileController projectileTemplate='@Spittle'/></Template>");
        Match = new MatchWorld(clients, prepare: Prepare);
        Match.Register("FoxController");
        Abilities = clients > 0 ? Match.SpawnPlayer<AbilitySystem>("FoxController", Match.Clients[0]) : Match.Spawn<AbilitySystem>("FoxController");
        Match.Ticks(3);
    }

    public MatchWorld Match { get; }

    /// <summary>The fox's abilities on the server.</summary>
    public AbilitySystem Abilities { get; }

    /// <summary>The fox's abilities on its player's client.</summary>
    public AbilitySystem Own => Match.Clients[0].Find(Abilities);

    public void Run(int graph = 0, NetworkData? data = null, AbilityInput? input = null) =>
        Match.Server.Run(() => Abilities.RunAbility(graph, input, data));

    public void OnServer(Action action) => Match.Server.Run(action);

    /// <summary>The value that runs of a graph have stored under a key; null if there is none.</summary>
    public object? Left(string key, int graph = 0) => Abilities.TryGetPersistentData(graph, key, out var value) ? value : null;

    /// <summary>Counts the ticks until runs of the first graph have stored a value under a key.</summary>
    public int TicksUntil(string key)
    {
        for (var ticks = 0; ticks < 1000; ticks++)
        {
            if (Left(key) != null)
                return ticks;

            Match.Ticks(1);
        }

        throw new TimeoutException($"Nothing arrives under {key}.");
    }

    public void Dispose()
    {
        Match.Dispose();
        Directory.Delete(_folder, recursive: true);
    }

    private void Prepare(MatchSide side)
    {
        ContentTypes.Include(typeof(GameCore).Assembly);
        ContentTypes.Include(typeof(AbilityWorld).Assembly);
        var content = Runtime.Current.Get<AssetDatabase>().Open(_folder, "Graphs");
        Assert.Empty(content.Check());
        side.Register(content.Load<SceneObject>("Hunter")!);
        side.Bundle["AbilitySystemConfig"] = content.Load<AbilitySystemConfig>("Graphs")!;
    }
}

public sealed partial class Courage : PrimalInstinct;
