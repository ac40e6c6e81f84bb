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
using Thicket.Roles;

namespace Thicket;

/// <summary>Follows a bot through a match: "Match", or "Match.90" from so many seconds on; "Match.Lava" stands on that kind of ground instead, "Match.House" under a roof.</summary>
[View]
internal sealed partial class MatchVisit : Behaviour, IView
{
    private const string Prefix = "Match";
    private const float Step = 1f / 30;
    private const float SecondsToSettle = 4;
    private static readonly Vector2[] Around = [new(2, 0), new(-2, 0), new(0, 2), new(0, -2)];

    public static bool Show(string name)
    {
        var (seconds, ground) = (0f, BiomeType.None);
        if (!name.StartsWith(Prefix, StringComparison.OrdinalIgnoreCase)
            || (name.Length > Prefix.Length && !float.TryParse(name.AsSpan(Prefix.Length + 1), CultureInfo.InvariantCulture, out seconds)
                && !Enum.TryParse(name.AsSpan(Prefix.Length + 1), ignoreCase: true, out ground) && !name.EndsWith(".House", StringComparison.OrdinalIgnoreCase)))
            return false;

        var runtime = Runtime.Current;
        var device = runtime.Find<IRenderDevice>();
        runtime.Set<IRenderDevice>(new NullRenderDevice());
        runtime.Set(MatchTransport.Create());
        var options = RoleOptions.Read([], hasHost: false)!;
        var server = new GameNetworkServer(LocalMetagame.CreateCluster(options.Mode), new QuenzaRoomRemote());
        var match = MatchProgram.CreateFactory(new LoadProgressMap()).CreateLocalMatch(server, new GameNetworkClientLocal(LocalMetagame.CreatePlayer(options)!), options.Mode);
        while (!match.IsCompleted || GameCore.MatchReferee is not { State: MatchState.Running })
            Skip(runtime);

        var own = match.Result.MainPlayerHolder.Behaviour!;
        if (seconds == 0 && name.Length > Prefix.Length)
        {
            own.GetComponent<HealthController>()!.SetInvincible(true);
            own.GetComponent<MovementController>()!.SyncWarp(ground == BiomeType.None ? runtime.Scenes.FindFirst<BuildingController>()!.Transform.Position : FindGround(ground));
            seconds = SecondsToSettle;
        }
        else
        {
            Watch(own);
        }

        for (; seconds > 0; seconds -= Step)
            Skip(runtime);

        if (device != null)
            runtime.Set(device);

        return true;
    }

    /// <summary>Whoever fell watches the one who did it.</summary>
    private static void Watch(PlayerController own)
    {
        var watched = GameCore.MatchReferee!.PlayersCollection.BotsInGame[0];
        own.GetComponent<HealthController>()!.TakeDamage(int.MaxValue, watched, ChangeHealthOrigin.DamageBow, bypassInvincibility: true, isCritical: false);
    }

    /// <summary>The first place, in ever wider rounds, that has only such ground around it.</summary>
    private static Vector3 FindGround(BiomeType ground)
    {
        for (var i = 0; i < 30_000; i++)
        {
            var (sin, cos) = MathF.SinCos(i * 2.4f);
            var place = new Vector2(sin, cos) * MathF.Sqrt(i);
            if (ArenaRoot.FloorAt(place) == ground && !ArenaRoot.Current!.IsBuiltOn(place) && Around.All(x => ArenaRoot.FloorAt(place + x) == ground))
                return place.ToVector3();
        }

        return Vector3.Zero;
    }

    private static void Skip(Runtime runtime)
    {
        ((SkippingClock)runtime.Options.RealClock).Skip(Step);
        runtime.Frame(Step);
    }
}
