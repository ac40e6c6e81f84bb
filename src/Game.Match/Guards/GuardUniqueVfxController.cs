using Game.Match.Flow;
using Game.Match.Simulation;

namespace Game.Match.Guards;

/// <summary>Marks the place where a legendary guard is about to appear.</summary>
public sealed partial class GuardUniqueVfxController : GameBehaviour, IGameFixedUpdateObserver
{
    private const float SecondsToFade = 0.3f;

    /// <summary>The effect during the countdown.</summary>
    [Field] private SceneObject _vfxCountdown = null!;

    /// <summary>The effect that replaces the countdown's in the last moments.</summary>
    [Field] private SceneObject _vfxCompleted = null!;

    /// <summary>Duration of the last moments in seconds.</summary>
    [Field] public float VfxCompletedTimeInSeconds { get; set; } = 1;

    public int TicksToRespawn { get; set; }

    public void FixedUpdateLoop()
    {
        // The winners pose in the arena after the match, and no guard appears any more.
        if (GameCore.MatchReferee is { State: MatchState.Finish })
        {
            SceneObject.Destroy();
            return;
        }

        TicksToRespawn--;
        if (_vfxCountdown.ActiveSelf && TicksToRespawn == GameCore.ToTicksFromSeconds(VfxCompletedTimeInSeconds))
        {
            _vfxCountdown.SetActive(false);
            _vfxCompleted.SetActive(true);
        }

        if (TicksToRespawn >= 1)
            return;

        Enabled = false;
        SceneObject.AddComponent<SelfDestroyAfterDelayController>().Delay = SecondsToFade;
    }
}
