using Game.Platform.Modules;

namespace Game.Platform.Clock;

/// <summary>Whom the trusted clocks ask for the time.</summary>
public sealed partial class TimeSourcesData : ModuleData
{
    [Field] public List<string> NtpServers { get; set; } = [];

    /// <summary>The address of the maker's time service; empty when there is none.</summary>
    [Field] public string TimeService { get; set; } = "";

    /// <summary>Whom the program itself knows; they are asked before all others.</summary>
    public IReadOnlyList<ISafeDateTimeClock> Own { get; init; } = [];

    /// <summary>The program's own choice if it made one, else the content's.</summary>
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
