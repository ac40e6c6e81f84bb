namespace Engine.Desktop;

/// <summary>Detects that the machine is running out of memory, because desktop systems do not report it.</summary>
internal sealed class MemoryWatch(Runtime runtime)
{
    private int _collections;
    private bool _isLow;

    /// <summary>Checks the free memory after each full garbage collection; these happen more often when memory is low.</summary>
    public void Look()
    {
        var collections = GC.CollectionCount(GC.MaxGeneration);
        if (collections == _collections)
            return;

        _collections = collections;
        var memory = GC.GetGCMemoryInfo();
        var wasLow = _isLow;
        _isLow = memory.MemoryLoadBytes >= memory.HighMemoryLoadThresholdBytes;
        if (_isLow && !wasLow)
            runtime.TellOfLowMemory();
    }
}
