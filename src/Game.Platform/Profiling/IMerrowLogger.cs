namespace Game.Platform.Profiling;

/// <summary>Measures one value in each frame.</summary>
public interface IMerrowLogger
{
    /// <summary>The value of this frame; NaN if there is none.</summary>
    float LogFrame();

    /// <summary>Creates the statistics for the values of one marker.</summary>
    IMerrowStats CreateMerrowStatsObject();
}

/// <summary>Registers a logger under the name that configurations use, which is that of its class.</summary>
internal sealed class MerrowLoggerAttribute(string name) : ClassAttribute<IMerrowLogger, string>(name);

/// <summary>A logger that needs its configuration.</summary>
internal interface IConfiguredLogger
{
    LoggerData Data { set; }
}
