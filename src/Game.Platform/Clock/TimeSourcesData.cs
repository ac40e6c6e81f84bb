using Game.Platform.Modules;

namespace Game.Platform.Clock;

/// <summary>The sources that trusted clocks ask for the time.</summary>
public sealed partial class TimeSourcesData : ModuleData
{
    [Field] public List<string> NtpServers { get; set; } = [];

    /// <summary>The address of the time service; empty if there is none.</summary>
    [Field] public string TimeService { get; set; } = "";

    /// <summary>Sources that the program provides. They are asked before all others.</summary>
    public IReadOnlyList<ISafeDateTimeClock> Own { get; init; } = [];

    /// <summary>The sources that the program has set, or else those of the content.</summary>
    public static TimeSourcesData Current
    {
        get
        {
            var chosen = Runtime.Current.Find<TimeSourcesData>();
            if (!chosen.Exists())
                chosen = Load<TimeSourcesData>();

            return chosen.Exists() ? chosen : new TimeSourcesData();
        }
    }

    public ISafeDateTimeClock[] CreateClocks() => [.. Own, new NtpClock(NtpServers), new HttpClock(TimeService), new AccountClock()];
}
