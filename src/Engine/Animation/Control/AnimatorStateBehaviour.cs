namespace Engine.Animation;

/// <summary>Code that runs while an animator is in a certain state. Each state of each animator has its own copy.</summary>
public abstract partial class AnimatorStateBehaviour : IContentRecord
{
    /// <summary>Runs when the state is entered; resets everything that the behaviour remembers.</summary>
    protected internal virtual void OnStateEnter(Animator animator, in AnimatorStateInfo state, int layer)
    {
    }

    /// <summary>Runs in every frame while the state is active, except the frame of the entry.</summary>
    protected internal virtual void OnStateUpdate(Animator animator, in AnimatorStateInfo state, int layer)
    {
    }

    protected internal virtual void OnStateExit(Animator animator, in AnimatorStateInfo state, int layer)
    {
    }
}
