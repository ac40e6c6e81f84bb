namespace Game.Platform.Profiling;

/// <summary>Reads one measure once a frame.</summary>
public interface IMerrowLogger
{
    /// <summary>The reading of this frame; NaN if there is none.</summary>
    float LogFrame();

    /// <summary>Makes what sums up the readings of one marker.</summary>
    IMerrowStats CreateMerrowStatsObject();
}

/// <summary>Lists a logger under the name by which configurations ask for it, that of its class.</summary>
internal sealed class MerrowLoggerAttribute(string name) : ClassAttribute<IMerrowLogger, string>(name);

/// <summary>A logger that wants to know how it was configured.</summary>
internal interface IConfiguredLogger
{
    LoggerData Data { set; }
}
