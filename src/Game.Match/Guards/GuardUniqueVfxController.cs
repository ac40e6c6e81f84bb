using Game.Match.Flow;
using Game.Match.Simulation;

namespace Game.Match.Guards;

/// <summary>Marks the place where a legendary guard is about to come.</summary>
public sealed partial class GuardUniqueVfxController : GameBehaviour, IGameFixedUpdateObserver
{
    private const float SecondsToFade = 0.3f;

    /// <summary>Shown while the time runs.</summary>
    [Field] private SceneObject _vfxCountdown = null!;

    /// <summary>Takes its place in the last moments.</summary>
    [Field] private SceneObject _vfxCompleted = null!;

    /// <summary>How long the last moments are.</summary>
    [Field] public float VfxCompletedTimeInSeconds { get; set; } = 1;

    public int TicksToRespawn { get; set; }

    public void FixedUpdateLoop()
    {
        // The winners pose there, and nobody comes any more.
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
