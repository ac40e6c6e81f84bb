/*
 * Keeps the registered player labels and arranges their plates once per LateUpdate. Arrange
 * measures each label, hands the plates of those that succeed to PlateLayout, and then lets all
 * labels follow their plates, including those left out.
 */
using Game.Match.Drops;

namespace Game.Match.WorldHud;

/// <summary>Arranges the plates above the animals of a match, after all positions of a frame are final.</summary>
internal sealed partial class Plates : IRuntimeService
{
    [Dependency] private partial DroppableTitles Titles { get; }

    private const int AfterAllHaveMoved = 50;

    private readonly List<PlayerUIRenderer> _labels = [];
    private readonly List<Plate> _shown = [];
    private readonly PlateLayout _layout = new();

    public void Attach(Runtime runtime) => runtime.Loop.On(FramePhase.LateUpdate, Arrange, AfterAllHaveMoved);

    public void Add(PlayerUIRenderer label) => _labels.Add(label);

    public void Remove(PlayerUIRenderer label) => _labels.Remove(label);

    private void Arrange()
    {
        if (_labels.Count == 0)
            return;

        foreach (var label in _labels)
        {
            if (label.Measure())
                _shown.Add(label.Plate);
            else
                label.Plate.Reset();
        }

        // Any label can convert the advice's area to the parent's coordinates, so the first one
        // serves; this relies on the check for an empty list above.
        _layout.Arrange(_shown, _labels[0].FromPicture(Titles.FindAdvice()), Runtime.Current.Time.Delta);
        _shown.Clear();
        foreach (var label in _labels)
            label.FollowPlate();
    }
}
