using System.Globalization;
using Engine.Rendering;
using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Hosting;
using Game.Match.Network;
using Game.Match.Simulation;
using Game.Platform.Loading;
using Thicket.Roles;

namespace Thicket;

/// <summary>Follows a bot through a match: "Match", or "Match.90" from so many seconds on.</summary>
[View]
internal sealed partial class MatchVisit : Behaviour, IView
{
    private const string Prefix = "Match";
    private const float Step = 1f / 30;

    public static bool Show(string name)
    {
        var seconds = 0f;
        if (!name.StartsWith(Prefix, StringComparison.OrdinalIgnoreCase)
            || (name.Length > Prefix.Length && !float.TryParse(name.AsSpan(Prefix.Length + 1), CultureInfo.InvariantCulture, out seconds)))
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

        // Whoever fell watches the one who did it.
        var watched = GameCore.MatchReferee.PlayersCollection.BotsInGame[0];
        match.Result.MainPlayerHolder.Behaviour!.GetComponent<HealthController>()!.TakeDamage(
            int.MaxValue, watched, ChangeHealthOrigin.DamageBow, bypassInvincibility: true, isCritical: false);
        for (; seconds > 0; seconds -= Step)
            Skip(runtime);

        if (device != null)
            runtime.Set(device);

        return true;
    }

    private static void Skip(Runtime runtime)
    {
        ((SkippingClock)runtime.Options.RealClock).Skip(Step);
        runtime.Frame(Step);
    }
}
