/*
 * Builds a match for the health tests and offers shortcuts for spawning, teaming and hurting
 * heroes. The constructor writes the XML content to a temporary folder, and the callback it passes
 * to MatchWorld opens that folder and registers the templates on the side it receives. Only
 * registered templates are meant for Spawn, which returns the server's HealthController after a
 * few ticks. Changes go through Server.Run, and Dispose ends the match and removes the folder.
 */
using System.Numerics;
using System.Xml.Linq;
using Game.Match.Animals;
using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Players;
using Game.Match.Rulesets;
using Game.Match.Teams;
using Game.Match.Tests.Simulation;

namespace Game.Match.Tests.Health;

/// <summary>A match of heroes with 100 health. The armour of "Armoured" ones absorbs 30 of each damage.</summary>
internal sealed class HealthWorld : IDisposable
{
    /// <summary>
    /// The tests' expected numbers rest on these values, such as the shield limit of 60 and the
    /// heal of 80. "Armoured" builds on "Hero" and adds only the Shield, while "Crate" has neither
    /// a PlayerController nor a Diary.
    /// </summary>
    private const string Content = """
        <Assets>
          <SkillObject name="Leap" category="Special" subCategory="Dash" rarity="Common"/>
          <SkillObject name="Bandage" category="MedKit" subCategory="Heal" rarity="None" shortValues="Heal: 80"/>
          <Template name="Hero" layer="Player">
            <NetworkIdentity/>
            <CapsuleCollider _radius="0.5" _height="2"/>
            <PlayerController/>
            <HealthController maxHealth="100" _maxShield="60"/>
            <DamageController/>
            <GameInventoryController>
              <initialInventorySkills><item skillObject="@Leap" rarity="Common"/></initialInventorySkills>
            </GameInventoryController>
            <TimeMachineTransformController/>
            <HitController/>
            <AttackReceiverController/>
            <Diary/>
          </Template>
          <Template name="Armoured" template="@Hero"><Shield protection="30" infinite="true"/></Template>
          <Template name="Crate" layer="Obstacle">
            <NetworkIdentity/><BoxCollider/><HealthController maxHealth="40"/>
          </Template>
        </Assets>
        """;

    /// <summary>
    /// Each instance gets a folder of its own, so worlds that exist at the same time don't
    /// overwrite each other's content.
    /// </summary>
    private readonly string _folder = Directory.CreateTempSubdirectory("health").FullName;

    /// <param name="clients">The number of connected players.</param>
    /// <param name="host">Whether the server is also a player's client.</param>
    /// <param name="rules">Changes the match's ruleset.</param>
    /// <param name="more">Further assets, whose templates can be spawned as well.</param>
    public HealthWorld(int clients = 0, bool host = false, Action<RulesetData>? rules = null, string more = "")
    {
        // The extra assets are spliced in before the closing tag, so they must be bare elements
        // without a root. The file has to exist before MatchWorld is constructed, because the
        // callback opens it.
        File.WriteAllText(Path.Combine(_folder, "Heroes.set.xml"), Content.Replace("</Assets>", more + "</Assets>"));
        // Picks the extra templates that can be spawned: those derived from another template or
        // having a NetworkIdentity directly. Others are still in the content but are not
        // registered.
        var added = XElement.Parse($"<Assets>{more}</Assets>").Elements("Template")
            .Where(static template => template.Attribute("template") != null || template.Element("NetworkIdentity") != null).Select(static template => template.Attribute("name")!.Value);
        string[] templates = [.. added, "Hero", "Armoured", "Crate", "Character", "DroppableController"];
        Match = new MatchWorld(clients, default, host, rules, side =>
        {
            // The content uses Diary, a type of this test assembly, so the assembly is included
            // before the content is opened.
            ContentTypes.Include(typeof(Diary).Assembly);
            // Any problem found in the content fails the test here, before something is spawned
            // from it.
            Assert.Empty(Runtime.Current.Get<AssetDatabase>().Open(_folder, "Heroes").Check());
            foreach (var template in templates)
                side.Register(Runtime.Current.Get<AssetDatabase>().Load<SceneObject>(template)!);

            side.Register("Referee", static referee => referee.AddComponent<Whistle>());
        });
    }

    public MatchWorld Match { get; }

    public MatchSide Server => Match.Server;

    public HealthController Spawn(string template = "Hero", int level = 0, string key = "cat", Vector3 position = default)
    {
        // Level and key only matter for templates with a PlayerController. For a crate they are
        // ignored.
        var health = Match.Spawn<HealthController>(template, position: position);
        if (health.GetComponent<PlayerController>() is { } player)
            Server.Run(() => player.SetupProfile(new PlayerProfile("Hero", "1", key, characterLevel: level)));

        Match.Ticks(3);
        return health;
    }

    /// <summary>Starts the match with these members, in teams of the given size.</summary>
    public void Team(int size, params HealthController[] members)
    {
        // Members are added by their NetId, so they must have been spawned before. They all join
        // under the same "pack" key, and the given size is set before the first one is added.
        var referee = Match.Spawn<Whistle>("Referee");
        Server.Run(() =>
        {
            referee.At = MatchState.Running;
            referee.TeamManager.SetTeamSize(size);
            foreach (var member in members)
                referee.TeamManager.AddPlayer("pack", member.NetId);
        });
        Match.Ticks(3);
    }

    /// <summary>Spawns a character of the game's own content in this match.</summary>
    public HealthController SpawnCharacter(Vector3 position, MatchSide? player = null)
    {
        // With a player, the character is spawned for that side. Unlike Spawn, this runs no ticks,
        // so a test that needs them must run them itself.
        var health = player == null
            ? Match.Spawn<HealthController>("Character", position: position)
            : Match.SpawnPlayer<HealthController>("Character", player, position);
        Server.Run(() => health.GetComponent<PlayerController>()!.SetupProfile(new PlayerProfile("Hero", "1", "cat")));
        return health;
    }

    /// <summary>
    /// Returns what TakeDamage returns, for example false for a dead or invincible target. An
    /// attacker that is null or no longer exists is passed on as null.
    /// </summary>
    public bool Hurt(HealthController target, int damage, HealthController? attacker = null, ChangeHealthOrigin origin = ChangeHealthOrigin.DamageSpecial) =>
        Server.Run(() => target.TakeDamage(damage, attacker.Exists() ? attacker.SceneObject : null, origin, bypassInvincibility: false, isCritical: false));

    public void Dispose()
    {
        // The match ends first, since its asset databases have opened the folder that is deleted
        // next.
        Match.Dispose();
        Directory.Delete(_folder, recursive: true);
    }
}
