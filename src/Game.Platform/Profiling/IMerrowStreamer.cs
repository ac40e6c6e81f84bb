namespace Game.Platform.Profiling;

/// <summary>Hears every reading of the profiler as it is taken.</summary>
public interface IMerrowStreamer
{
    void AddFloat(IMerrowLogger logger, float value);
    void StartMarker(string marker);
    void StopMarker(string marker);

    /// <summary>The readings of a frame follow, one for each logger.</summary>
    void PreMerrowTick();

    void PostMerrowTick();
}
