namespace Engine.Desktop;

/// <summary>Notices when the machine runs out of memory, of which desktops tell nobody.</summary>
internal sealed class MemoryWatch(Runtime runtime)
{
    private int _collections;
    private bool _isLow;

    /// <summary>Looks again once the program has collected its garbage, which it does sooner when little is left.</summary>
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
