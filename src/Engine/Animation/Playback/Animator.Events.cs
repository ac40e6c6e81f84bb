/*
 * Passes clip events on through one caller, created at the first event.
 */
namespace Engine.Animation;

public sealed partial class Animator
{
    private EventCaller? _caller;

    internal void Call(ClipEvent call, in AnimatorStateInfo state) => (_caller ??= new EventCaller(SceneObject)).Call(call, this, state);
}
