/*
 * Forces the carrier to be visible and checks again in every tick whether a barrel hides them.
 * OnApply runs the same check at once, so the effect does not wait for the next tick. The data
 * remembers the last state, and OnRemove uses it to take back a visibility that is still forced.
 */
using Game.Match.Effects;
using Game.Match.Visibility;

namespace Game.Match.Status;

/// <summary>Makes the carrier visible to all players in every hiding place except a barrel.</summary>
public sealed partial class StinkyStatusBehaviour : TimedStatusBehaviour
{
    public override StatusData CreateStatusData(
        StatusSystem statusSystem, IReadOnlyDictionary<string, float>? attributes, EffectType type, uint? source = null, int? duration = null) =>
        new StinkyStatusData(statusSystem.GetComponent<VisibilityController>());

    public override void OnApply(StatusData? currentStatusData) => FixedUpdateLoop(currentStatusData);

    public override bool ShouldUpdate(StatusData? currentStatusData, int elapsedTicks) => true;

    public override void FixedUpdateLoop(StatusData? currentStatusData)
    {
        if (currentStatusData is StinkyStatusData { VisibilityController: var controller } stink && controller.Exists())
            stink.Reveal(!controller.HasType(VisibilityType.Barrel));
    }

    public override void OnRemove(StatusData? currentStatusData) => (currentStatusData as StinkyStatusData)?.Reveal(false);

    private sealed class StinkyStatusData(VisibilityController? visibilityController) : StatusData
    {
        private bool _isRevealed;

        public VisibilityController? VisibilityController { get; } = visibilityController;

        /// <summary>
        /// Calls the controller only when the state changes. A carrier who enters a barrel causes
        /// one call with false, further ticks inside cause none, and leaving it causes one with
        /// true. If the status ends inside, there is nothing left to take back.
        /// </summary>
        public void Reveal(bool isRevealed)
        {
            if (_isRevealed == isRevealed || !VisibilityController.Exists())
                return;

            _isRevealed = isRevealed;
            VisibilityController.ForceVisibility(isRevealed);
        }
    }
}
