/*
 * Creates the transport for match connections and turns each step that it announces into an
 * analytics event, named after the step and carrying its address, protocol and port.
 */
using System.Globalization;
using Engine.Network;
using Game.Match.Cheats;
using Game.Platform.Reporting;

namespace Game.Match.Network;

/// <summary>Connects to match servers over UDP, or over TCP where UDP is blocked, and reports the attempts.</summary>
public static partial class MatchTransport
{
    [Dependency] private static partial DebugOptionsCheats DebugOptionsCheats { get; }
    [Dependency] private static partial GameAnalytics Reports { get; }

    public static ITransport Create()
    {
        // The delegate reads the debug options at each call, so a change after creation still
        // counts; without ForceFallback it yields 0.
        var transport = new FallbackTransport { ForcedFailures = () => DebugOptionsCheats.ForceFallback ? DebugOptionsCheats.FallbackLevel : 0 };
        transport.OnAnnounced += Report;
        return transport;
    }

    private static void Report(ConnectionAnnouncement step) =>
        Reports.SendEvent(
            step.Name,
            new Dictionary<string, string>
            {
                ["Address"] = step.Address,
                ["Protocol"] = step.Endpoint.Protocol.ToString(),
                ["Port"] = step.Endpoint.Port.ToString(CultureInfo.InvariantCulture),
            });
}
