/*
 * Checks which of several candidates the target finder picks around a point, and how it flags
 * them. The constructor and Dispose surround each test with a new world without clients, whose
 * server runtime stays entered so that scene objects, referee and finder share it. Tests place
 * candidates along the X axis, then compare the name and the ally and self flags that Find
 * returns.
 */
using System.Numerics;
using Engine.Network;
using Engine.Physics;
using Game.Match.Animals;
using Game.Match.Health;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Specials;
using Game.Match.Status;
using Game.Match.Tests.Simulation;
using Game.Match.Visibility;

namespace Game.Match.Tests.Specials;

public sealed class TargetFinderTests : IDisposable
{
    private readonly MatchWorld _world = new(clients: 0);
    private readonly Runtime.Scope _scope;
    private readonly Whistle _referee;
    private readonly PlayerController _searcher;

    public TargetFinderTests()
    {
        _world.Register("Player", static player =>
        {
            player.Layer = Runtime.Current.Get<LayerNames>().Find("Player");
            player.AddComponent<PlayerController>();
            player.AddComponent<PlayerStatusController>();
            player.AddComponent<Seen>();
            player.AddComponent<SphereCollider>().Radius = 0.2f;
        });
        // At x = 2 the searcher is within the finder's self radius of 3 when a search starts at
        // the origin.
        _searcher = Player(2, "Searcher");
        _scope = _world.Server.Runtime.Enter();
        _referee = new SceneObject("Referee").AddComponent<Whistle>();
        GameCore.MatchReferee = _referee;
        // Only the searcher and the players made by Ally join this team; the others have no team
        // and count as enemies.
        _referee.TeamManager.AddPlayer("pack", _searcher.NetId);
    }

    public void Dispose()
    {
        // The server's runtime is left before its world is disposed.
        _scope.Dispose();
        _world.Dispose();
    }

    [Fact]
    public void The_nearest_enemy_in_sight_is_the_target()
    {
        // Whoever stands nearer than Partly at 1.5 has a reason to be passed over: flying,
        // invisible, a minion or an ally.
        Player(0.3f, "Flying").GetComponent<PlayerStatusController>()!.Status = PlayerStatus.Flying;
        Player(0.4f, "Hidden").GetComponent<Seen>()!.Status = VisibilityStatus.Invisible;
        Player(0.1f, "Own minion").ParentNetId = _searcher.NetId;
        // A minion with another parent is skipped for a usual attacker, but a bot takes it because
        // 0.5 is nearer than 1.5.
        Player(0.5f, "Minion").ParentNetId = _searcher.NetId + 1;
        Ally(0.6f);
        Player(1.5f, "Partly").GetComponent<Seen>()!.Status = VisibilityStatus.PartiallyVisible;
        Player(3, "Far");
        Assert.Equal(("Partly", false, false), Find(Finder()));
        Assert.Equal(("Minion", false, false), Find(Finder(), isBotAttacker: true));
        // Partly is out of range now, and those who are nearer stay excluded.
        Assert.Equal(("nobody", false, false), Find(Finder(), radius: 0.2f));

        GameCore.MatchReferee = null;
        Assert.Equal(("nobody", false, false), Find(Finder()));
    }

    [Fact]
    public void Allies_things_and_the_searcher_count_when_allowed()
    {
        Thing(1);
        Assert.Equal(("nobody", false, false), Find(Finder()));
        Assert.Equal(("Thing", false, false), Find(Finder(objects: true)));
        // The searcher at distance 2 wins over the thing at 1, so distance alone does not decide.
        Assert.Equal(("Searcher", false, true), Find(Finder(objects: true, self: true)));

        var ally = Ally(0.5f);
        Assert.Equal(("Ally", true, false), Find(Finder(objects: true, allies: true)));
        // From x = -2 the searcher is 4 away: inside the search radius of 5, but beyond its own
        // limit of 3. The ally is 2.5 away.
        Assert.Equal(("Ally", true, false), Find(Finder(self: true, allies: true), at: new Vector3(-2, 0, 0), radius: 5));

        ally.SceneObject.DestroyNow();
        Thing(0.1f);
        Player(0.7f, "Enemy");
        // The enemy at 0.7 goes before the thing at 0.1, although things are allowed.
        Assert.Equal(("Enemy", false, false), Find(Finder(objects: true)));
    }

    private static TargetFinderAction Finder(bool objects = false, bool self = false, bool allies = false) =>
        new() { LayerMask = LayerMask.All, ConsiderSelfRadius = 3, ConsiderObjects = objects, ConsiderSelf = self, ConsiderAllies = allies };

    private (string Name, bool IsAlly, bool IsSelf) Find(TargetFinderAction finder, bool isBotAttacker = false, float radius = 10, Vector3 at = default)
    {
        var target = finder.CheckForAvailableTargets(_searcher.NetId, at, radius, out var isAlly, out var isSelf, isBotAttacker);
        return (target.Exists() ? target.Name : "nobody", isAlly, isSelf);
    }

    private PlayerController Ally(float x)
    {
        var ally = Player(x, "Ally");
        _referee.TeamManager.AddPlayer("pack", ally.NetId);
        return ally;
    }

    private PlayerController Player(float x, string name)
    {
        var player = _world.Spawn<PlayerController>("Player", position: new Vector3(x, 0, 0));
        player.Name = name;
        return player;
    }

    /// <summary>
    /// It has health and a collider but no PlayerController, so the finder takes it only with
    /// ConsiderObjects.
    /// </summary>
    private static void Thing(float x)
    {
        var thing = new SceneObject("Thing");
        thing.Transform.Position = new Vector3(x, 0, 0);
        thing.AddComponent<NetworkIdentity>();
        thing.AddComponent<SphereCollider>();
        thing.AddComponent<HealthController>();
    }
}
