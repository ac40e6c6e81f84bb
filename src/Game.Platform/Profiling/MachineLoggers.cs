namespace Game.Platform.Profiling;

/// <summary>Something about the machine, for which there is no target.</summary>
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

/// <summary>What has come and gone since the frame before. As the system is asked once a second, that second's frames but one have nothing.</summary>
[MerrowLogger(nameof(NetworkLogger))]
internal sealed class NetworkLogger : MachineLogger
{
    private long? _previousBytes;

    public override float LogFrame()
    {
        if (Machine.Latest is not { NetworkBytes: var bytes })
            return float.NaN;

        // Without an interface that has gone, the sum is smaller.
        var passed = Math.Max(0, bytes - (_previousBytes ?? bytes));
        _previousBytes = bytes;
        return passed;
    }
}
