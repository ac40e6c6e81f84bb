namespace Game.Platform.Profiling;

/// <summary>Receives each value of the profiler when it is measured.</summary>
public interface IMerrowStreamer
{
    void AddFloat(IMerrowLogger logger, float value);
    void StartMarker(string marker);
    void StopMarker(string marker);

    /// <summary>Called before the values of a frame, of which there is one for each logger.</summary>
    void PreMerrowTick();

    void PostMerrowTick();
}
