/*
 * Switches the target object on while at least one clip has a weight above 0, and off otherwise.
 */
namespace Engine.Animation;

/// <summary>Keeps an object active during its clips, and inactive between them.</summary>
public sealed partial class ActivationTrack : TimelineTrack
{
    public override bool Accepts(TimelineClip clip) => clip is ActiveClip;

    protected internal override void Mix(TimelineDirector director, EngineObject? target)
    {
        var isActive = false;
        foreach (var clip in Clips)
            isActive |= clip.Weight > 0;

        var sceneObject = TimelineDirector.ObjectOf(target);
        // Acts only on a change, so a steady stretch makes no SetActive calls.
        if (sceneObject.Exists() && sceneObject.ActiveSelf != isActive)
            sceneObject.SetActive(isActive);
    }
}
