using Game.Platform.Logs;
using Game.Platform.Reporting;

namespace Game.LiveOps.Modules;

/// <summary>The game's objects and data that the live-ops modules need.</summary>
public sealed record LiveopsOptions(GameAnalytics Analytics, LiveopsRemoteConfig RemoteConfig, IMetagameClient Client, string PlayerId, QueueExecutionCallback MayExecuteAction)
{
    public ILogger Logger { get; init; } = new NullLogger();
}
