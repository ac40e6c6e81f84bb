/*
 * Calls the events of signal clips that the director's time has just passed, on the scene object
 * of the track's target.
 */
namespace Engine.Animation;

/// <summary>Calls methods of an object's components at certain moments.</summary>
public sealed partial class SignalTrack : TimelineTrack
{
    private EventCaller? _caller;
    private SceneObject? _callerTarget;

    public override bool Accepts(TimelineClip clip) => clip is Signal;

    internal void Call(EngineObject? target, float after, float until)
    {
        var sceneObject = TimelineDirector.ObjectOf(target);
        if (!sceneObject.Exists())
            return;

        if (_callerTarget != sceneObject)
            (_caller, _callerTarget) = (new EventCaller(sceneObject), sceneObject);

        foreach (var clip in Clips)
        {
            // The range excludes its start and includes its end: a signal at 1.0 runs for 0.9 to
            // 1.0, not again for 1.0 to 1.1.
            if (clip is Signal { Event: { } call } && clip.Start > after && clip.Start <= until)
                _caller!.Call(call, null, default);
        }
    }
}
