using Game.Platform.Logs;
using Game.Platform.Reporting;

namespace Game.LiveOps.Modules;

/// <summary>What the game hands to the live-ops modules.</summary>
public sealed record LiveopsOptions(GameAnalytics Analytics, LiveopsRemoteConfig RemoteConfig, IMetagameClient Client, string PlayerId, QueueExecutionCallback MayExecuteAction)
{
    public ILogger Logger { get; init; } = new NullLogger();
}
