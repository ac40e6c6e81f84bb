/*
 * Turns a view name into a running local match and plays it forward in simulated time until the
 * wanted scene stands. Show parses the name, starts server and client in one process, and steps
 * frames until the referee reports a running match. It then sets the scene through Watch, Fall or
 * a warp to FindGround's place, and lets some more seconds pass. Time moves only through Skip, so
 * each wait is a loop of frames. The render device is swapped for a null one meanwhile and put
 * back at the end.
 */
using System.Globalization;
using System.Numerics;
using Engine.Rendering;
using Game.Match.Arena;
using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Hosting;
using Game.Match.Movement;
using Game.Match.Network;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Platform.Geometry;
using Game.Platform.Loading;
using Game.Screens.Hud;
using Game.Screens.Hud.Map;
using Game.Screens.Hud.Outcome;
using Protos;
using Thicket.Roles;

namespace Thicket;

/// <summary>Follows a bot through a match: "Match", or "Match.90" from so many seconds on; "Match.Lava" stands on that kind of ground instead, "Match.House" under a roof; in "Match.Revival" his team helps him up. "Match.Death" shows who killed the player, "Match.Map" the whole arena, "Match.News" three kills, "Match.Winners" the end.</summary>
[View]
internal sealed partial class MatchVisit : Behaviour, IView
{
    private const string Prefix = "Match";
    /// <summary>
    /// Simulated seconds per frame, so four seconds of settling take about 120 frames however long
    /// they really last.
    /// </summary>
    private const float Step = 1f / 30;
    private const float SecondsToSettle = 4;
    private const float SecondsToHelp = 60;
    private const float SecondsToClose = 45;
    private const float Frightening = 80;
    private static readonly Vector2[] Around = [new(2, 0), new(-2, 0), new(0, 2), new(0, -2)];

    public static bool Show(string name)
    {
        var (seconds, ground) = (0f, BiomeType.None);
        if (!name.StartsWith(Prefix, StringComparison.OrdinalIgnoreCase))
            return false;

        // Drops the prefix and the one character after it, whichever that is: "Match.90" gives
        // "90". A bare "Match" counts as "0", a timed visit with no extra seconds.
        var subject = name.Length > Prefix.Length ? name[(Prefix.Length + 1)..] : "0";
        var isRevival = subject.Equals("Revival", StringComparison.OrdinalIgnoreCase);
        var isHouse = subject.Equals("House", StringComparison.OrdinalIgnoreCase);
        var isDeath = subject.Equals("Death", StringComparison.OrdinalIgnoreCase);
        var isMap = subject.Equals("Map", StringComparison.OrdinalIgnoreCase);
        var isNews = subject.Equals("News", StringComparison.OrdinalIgnoreCase);
        var isEnd = subject.Equals("Winners", StringComparison.OrdinalIgnoreCase);
        var isTimed = float.TryParse(subject, CultureInfo.InvariantCulture, out seconds);
        // The enum is tried last, so ground stays None for the named and timed subjects. A number
        // never reaches it, as the float parse has already accepted it.
        if (!isRevival && !isHouse && !isDeath && !isMap && !isNews && !isEnd && !isTimed && !Enum.TryParse(subject, ignoreCase: true, out ground))
            return false;

        var runtime = Runtime.Current;
        var device = runtime.Find<IRenderDevice>();
        runtime.Set<IRenderDevice>(new NullRenderDevice());
        runtime.Set(MatchTransport.Create());
        runtime.Set(new MatchExit());
        // Fall needs a teammate to do the helping, hence a team mode for this subject alone.
        var options = RoleOptions.Read(isRevival ? ["--mode", "trio"] : [], hasHost: false)!;
        var server = new GameNetworkServer(LocalMetagame.CreateCluster(options.Mode), new QuenzaRoomRemote());
        var match = MatchProgram.CreateFactory(new LoadProgressMap()).CreateLocalMatch(server, new GameNetworkClientLocal(LocalMetagame.CreatePlayer(options)!), options.Mode);
        while (!match.IsCompleted || GameCore.MatchReferee is not { State: MatchState.Running })
            Skip(runtime);

        var own = match.Result.MainPlayerHolder.Behaviour!;
        if (isTimed || isDeath)
        {
            // A timed visit also begins with the player's death, so its seconds count from when
            // the death card is dismissed, not from the start of the match.
            Watch(own, isDeath);
            seconds = isDeath ? SecondsToSettle : seconds;
        }
        else if (isNews || isEnd)
        {
            var players = GameCore.MatchReferee!.PlayersCollection;
            var others = players.BotsInGame.Concat(players.GuardsInGame).ToArray();
            // News kills the first three and needs at least that many opponents, since a shorter
            // array makes AsSpan throw. The end kills all of them, which leaves no bot or guard
            // from the list.
            foreach (var other in others.AsSpan(0, isNews ? 3 : others.Length))
                other.GetComponent<HealthController>()!.TakeDamage(int.MaxValue, own.SceneObject, ChangeHealthOrigin.DamageBow, bypassInvincibility: true, isCritical: false);

            seconds = isNews ? 0.3f : SecondsToSettle;
        }
        else if (isRevival)
        {
            Fall(own);
            // Waits at most 60 simulated seconds, and stops early once healing has begun or the
            // controller is gone.
            for (var left = SecondsToHelp; left > 0 && own.GetComponent<RevivalController>() is { IsHealing: false }; left -= Step)
                Skip(runtime);

            seconds = 1;
        }
        else
        {
            own.GetComponent<HealthController>()!.SetInvincible(true);
            own.GetComponent<MovementController>()!.SyncWarp(isHouse ? runtime.Scenes.FindFirst<BuildingController>()!.Transform.Position : FindGround(isMap ? BiomeType.GrassDefault : ground));
            seconds = SecondsToSettle;
            if (isMap)
            {
                var zone = GameCore.Instance!.CurrentRuleset.RedZoneData!;
                (zone.Phase1DurationSeconds, zone.Phase2DurationSeconds) = (0, SecondsToClose);
                runtime.Scenes.FindFirst<MiniMapViewController>()!.OnClickInMap();
            }
        }

        for (; seconds > 0; seconds -= Step)
            Skip(runtime);

        if (device != null)
            runtime.Set(device);

        return true;
    }

    /// <summary>Whoever fell reads who did it, and then watches him.</summary>
    private static void Watch(PlayerController own, bool isReading)
    {
        var watched = GameCore.MatchReferee!.PlayersCollection.BotsInGame[0];
        var profile = watched.GetComponent<PlayerController>()!.Profile!;
        // Filled in before the fatal damage, so the killer's items and loadout size are already
        // there when the card appears.
        profile.Items = new PlayerProfileItems { Items = { new PlayerProfileItem { Key = "bomb_fuel", Level = 4 }, new PlayerProfileItem { Key = "leaf_cape", Level = 7 } } };
        profile.LoadoutSize = 3;
        own.GetComponent<HealthController>()!.TakeDamage(int.MaxValue, watched, ChangeHealthOrigin.DamageBow, bypassInvincibility: true, isCritical: false);
        var card = Runtime.Current.Scenes.FindFirst<GameplayDeathView>()!;
        while (!card.IsShown)
            Skip(Runtime.Current);

        if (!isReading)
            card.Continue();
    }

    /// <summary>Whoever has a team lies on the ground until somebody of it helps him up.</summary>
    private static void Fall(PlayerController own)
    {
        var team = GameCore.TeamManager!.GetTeamObjects(own.NetId, strongOnly: false);
        var friend = team.First(x => x != own.SceneObject);

        // Nobody helps in front of enemies whom he cannot beat.
        var players = GameCore.MatchReferee!.PlayersCollection;
        // Teammates are excluded, and the list is copied first so that deaths cannot disturb the
        // loop.
        foreach (var enemy in players.BotsInGame.Concat(players.GuardsInGame).Except(team).ToArray())
        {
            if (Vector3.Distance(enemy.Transform.Position, friend.Transform.Position) < Frightening)
                enemy.GetComponent<HealthController>()!.TakeDamage(int.MaxValue, null, ChangeHealthOrigin.DamageBow, bypassInvincibility: true, isCritical: false);
        }

        own.GetComponent<MovementController>()!.SyncWarp(PhysicsHelper.GetLanding(friend.Transform.Position + 4 * Vector3.UnitX));
        own.GetComponent<HealthController>()!.TakeDamage(int.MaxValue, null, ChangeHealthOrigin.DamageBow, bypassInvincibility: true, isCritical: false);
    }

    /// <summary>The first place, in ever wider rounds, that has only such ground around it.</summary>
    internal static Vector3 FindGround(BiomeType ground)
    {
        // Walks a spiral: each try turns by 2.4 radians, close to the golden angle, and lies at
        // the root of i from the origin. Try 100 is 10 units out, and the last about 173. If none
        // fits, the origin is returned.
        for (var i = 0; i < 30_000; i++)
        {
            var (sin, cos) = MathF.SinCos(i * 2.4f);
            var place = new Vector2(sin, cos) * MathF.Sqrt(i);
            if (ArenaRoot.FloorAt(place) == ground && !ArenaRoot.Current!.IsBuiltOn(place) && Around.All(x => ArenaRoot.FloorAt(place + x) == ground))
                return place.ToVector3();
        }

        return Vector3.Zero;
    }

    /// <summary>
    /// Moves the clock and the frame by the same step, so both agree on the time. The cast requires
    /// a runtime that was set up with a SkippingClock.
    /// </summary>
    private static void Skip(Runtime runtime)
    {
        ((SkippingClock)runtime.Options.RealClock).Skip(Step);
        runtime.Frame(Step);
    }
}
