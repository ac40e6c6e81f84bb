namespace Game.Platform.Profiling;

/// <summary>A value of the machine, for which there is no target.</summary>
internal abstract partial class MachineLogger : IMerrowLogger
{
    [Dependency] protected static partial MachineReadings Machine { get; }

    public abstract float LogFrame();
    public IMerrowStats CreateMerrowStatsObject() => new DefaultStats();
}

[MerrowLogger(nameof(AllocatedMemoryLogger))]
internal sealed class AllocatedMemoryLogger : MachineLogger
{
    public override float LogFrame() => Machine.Latest?.AllocatedMemory ?? float.NaN;
}

[MerrowLogger(nameof(UnusedMemoryLogger))]
internal sealed class UnusedMemoryLogger : MachineLogger
{
    public override float LogFrame() => Machine.Latest?.UnusedMemory ?? float.NaN;
}

[MerrowLogger(nameof(ReservedMemoryLogger))]
internal sealed class ReservedMemoryLogger : MachineLogger
{
    public override float LogFrame() => Machine.Latest?.ReservedMemory ?? float.NaN;
}

[MerrowLogger(nameof(TotalGCLogger))]
internal sealed class TotalGCLogger : MachineLogger
{
    public override float LogFrame() => GC.GetTotalMemory(forceFullCollection: false);
}

[MerrowLogger(nameof(BatteryLogger))]
internal sealed class BatteryLogger : MachineLogger
{
    public override float LogFrame() => Machine.Latest?.Battery ?? float.NaN;
}

/// <summary>
/// The bytes that were sent and received since the previous frame. The system
/// is asked once a second, so that only one frame in each second has a value.
/// </summary>
[MerrowLogger(nameof(NetworkLogger))]
internal sealed class NetworkLogger : MachineLogger
{
    private long? _previousBytes;

    public override float LogFrame()
    {
        if (Machine.Latest is not { NetworkBytes: var bytes })
            return float.NaN;

        // The sum becomes smaller when a network interface is removed.
        var passed = Math.Max(0, bytes - (_previousBytes ?? bytes));
        _previousBytes = bytes;
        return passed;
    }
}
