namespace Engine.Animation;

/// <summary>Something that happens while an animator is in a certain state. Every state of every animator has its own.</summary>
public abstract partial class AnimatorStateBehaviour : IContentRecord
{
    /// <summary>Begins anew whatever the behaviour remembers.</summary>
    protected internal virtual void OnStateEnter(Animator animator, in AnimatorStateInfo state, int layer)
    {
    }

    /// <summary>Runs every frame from the one after the entry on.</summary>
    protected internal virtual void OnStateUpdate(Animator animator, in AnimatorStateInfo state, int layer)
    {
    }

    protected internal virtual void OnStateExit(Animator animator, in AnimatorStateInfo state, int layer)
    {
    }
}
