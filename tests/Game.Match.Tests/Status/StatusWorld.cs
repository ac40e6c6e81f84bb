/*
 * Sets up a match whose content is written by the test itself. The constructor puts the given
 * statuses into a content file next to a fixed config, some values and a player template, starts
 * the match, for which Prepare opens that file, and spawns two players. Add, Remove, Has, Power
 * and Shown all deal with Carrier, while Other serves as source, attacker or enemy. Assets belong
 * to a side's runtime, so they are looked up inside that side's Run.
 */
using Engine.Network;
using Game.Match.Effects;
using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Status;
using Game.Match.Tests.Simulation;
using Game.Match.Visibility;

namespace Game.Match.Tests.Status;

/// <summary>A match of two players, who can carry the statuses that a test defines as content.</summary>
internal sealed class StatusWorld : IDisposable
{
    /// <summary>
    /// Each world has a directory of its own, so tests do not overwrite each other's content.
    /// </summary>
    private readonly string _folder = Directory.CreateTempSubdirectory("statuses").FullName;

    /// <param name="statuses">Elements of a content file, each with its name, in the order in which the statuses run.</param>
    /// <param name="clients">The number of connected clients.</param>
    /// <param name="host">Whether the server is also a player's client.</param>
    public StatusWorld(string statuses, int clients = 1, bool host = false)
    {
        var names = statuses.Split("name='").Skip(1).Select(static part => "@" + part[..part.IndexOf('\'')]);
        // The file must exist before the match is created, because Prepare reads it. A change of
        // Power runs Tiers, which fills Share. Sealed has a default of 7 but allows no operation.
        File.WriteAllText(Path.Combine(_folder, "Statuses.set.xml"), $"""
            <Assets>
              <StatusSystemConfig name="Config" statusExecutionOrder="{string.Join(", ", names)}" statusValues="@Power, @Share, @Sealed, @HealModifierStatusValue"/>
              <StatusValue name="Power" onChangeBehaviours="@Tiers"/>
              <StatusValue name="Share"/>
              <StatusValue name="Sealed" defaultValue="7" allowGet="false" allowSet="false" allowSum="false"/>
              <TierConversionOnChange name="Tiers" statusValue="@Share"/>
              {statuses}
              <Template name="Carrier" layer="Player">
                <NetworkIdentity/>
                <PlayerController/>
                <SphereCollider/>
                <HealthController maxHealth="100"/>
                <DamageController/>
                <VisibilityController/>
                <InfraredVisionDataCollector/>
                <StatusSystem config="@Config"/>
                <StatusShootProvider/>
                <ProjectileStatusController/>
                <StatusDisplay/>
              </Template>
            </Assets>
            """);
        Match = new MatchWorld(clients, host: host, prepare: Prepare);
        Carrier = Match.Spawn<StatusSystem>("Carrier");
        Other = Match.Spawn<StatusSystem>("Carrier");
        // The tests count their ticks from here on, when both players are already part of the
        // match.
        Match.Ticks(3);
    }

    public MatchWorld Match { get; }

    /// <summary>The first player's statuses on the server.</summary>
    public StatusSystem Carrier { get; }

    public StatusSystem Other { get; }

    /// <summary>
    /// Each side has its own copy of the carrier, so this reads what the given client was told, not
    /// what the server did.
    /// </summary>
    public string Shown(int client = 0) => string.Join(' ', Match.Clients[client].Find(Carrier).GetComponent<StatusDisplay>()!.Heard);

    /// <summary>
    /// Loads from whichever side is current, so call it within that side's Run.
    /// </summary>
    public T Asset<T>(string name) where T : class => Runtime.Current.Get<AssetDatabase>().Find("Statuses")!.Load<T>(name)!;

    /// <summary>
    /// Without a side, the server's value is read. For a client, the carrier is first looked up as
    /// that client's own object.
    /// </summary>
    public float Power(MatchSide? side = null, string value = "Power") =>
        (side ?? Match.Server).Run(() => (side ?? Match.Server).Find(Carrier).GetValue(Asset<StatusValue>(value)));

    /// <summary>Applies a status to the carrier.</summary>
    public IStatusBehaviourInstance? Add(string status, int? ticks = null, uint? source = null, float? value = null, EffectType effect = EffectType.None) =>
        Add(status, ticks, source, effect, value is { } given ? [(StatusAttributes.Value, given)] : []);

    /// <summary>
    /// Returns null if the carrier refuses the status. Without attributes an empty dictionary is
    /// passed on, and naming an attribute twice throws.
    /// </summary>
    public IStatusBehaviourInstance? Add(string status, int? ticks, uint? source, EffectType effect, params (string Name, float Value)[] attributes) =>
        Match.Server.Run(() => Carrier.Add(
            Asset<StatusBehaviour>(status), ticks, source, attributes.ToDictionary(static attribute => attribute.Name, static attribute => attribute.Value), effect));

    /// <summary>
    /// The call with a source and the one without are kept apart, because a strategy may refuse the
    /// former, as AlwaysStack does.
    /// </summary>
    public void Remove(string status, uint? source = null) => Match.Server.Run(() =>
    {
        if (source is { } from)
            Carrier.Remove(Asset<StatusBehaviour>(status), from);
        else
            Carrier.Remove(Asset<StatusBehaviour>(status));
    });

    /// <summary>
    /// Looks for the status by its key alone, so an application from any source counts.
    /// </summary>
    public bool Has(string status) => Match.Server.Run(() => Carrier.HasBehaviourActive(Asset<StatusBehaviour>(status).BehaviourKey));

    /// <summary>Sets the match's state on all sides.</summary>
    public void Begin(MatchState state = MatchState.Running)
    {
        // Each side gets its own referee. A client that joins later has none until this is called
        // again.
        foreach (var side in Match.Sides)
        {
            side.Run(() =>
            {
                var referee = new SceneObject("Referee").AddComponent<Whistle>();
                referee.At = state;
                GameCore.MatchReferee = referee;
            });
        }
    }

    public void Dispose()
    {
        // The match goes first, so nothing of it is still running when its content is deleted.
        Match.Dispose();
        Directory.Delete(_folder, recursive: true);
    }

    private void Prepare(MatchSide side)
    {
        // The content names types of the game and, with StatusDisplay, one of the tests, so both
        // assemblies must be known before the file is opened.
        ContentTypes.Include(typeof(GameCore).Assembly);
        ContentTypes.Include(typeof(StatusDisplay).Assembly);
        var assets = Runtime.Current.Get<AssetDatabase>();

        // The statuses refer to a value of the game's own content, which HealthController reads, so that content must be open.
        _ = assets.Main;
        var content = assets.Open(_folder, "Statuses");
        // A mistake in the statuses of a test shows up here, before anything is spawned.
        Assert.Empty(content.Check());
        side.Register(content.Load<SceneObject>("Carrier")!);
    }
}
