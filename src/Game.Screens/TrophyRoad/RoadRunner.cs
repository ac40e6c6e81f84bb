namespace Game.Screens.TrophyRoad;

/// <summary>The player's figure on a road, which runs to its new place after a gain.</summary>
/// <remarks>Places are measured in marks, no matter how many points lie between them: 2.5 is halfway from the third to the fourth.</remarks>
/// <param name="marks">The points that each mark needs, in rising order.</param>
/// <param name="read">Reads the player's present points.</param>
/// <param name="first">The place of the first mark.</param>
public sealed class RoadRunner(IReadOnlyList<int> marks, Func<int> read, int first = 0)
{
    private const float SecondsBeforeGain = 0.4f;
    private const float SecondsOfGain = 1.25f;

    private readonly Observable<float?> _place = new();
    private Tween _running;

    /// <summary>The present place of the figure.</summary>
    public float Place => _place.Value ?? PlaceOf(read());

    /// <summary>The points that belong to the present place.</summary>
    public int Score => _place.Value is { } place ? ScoreAt(place) : read();

    /// <summary>Whether the figure waits at an earlier place, since the latest points are not added yet.</summary>
    public bool IsHeld => _place.Value != null;

    /// <summary>Puts the figure at the place of fewer points, from which it can run.</summary>
    public void Hold(int before) => _place.Value = before < read() ? PlaceOf(Math.Max(0, before)) : null;

    /// <summary>Keeps the figure at its place, also when the points change, until the next call of <see cref="Hold"/> or <see cref="Run"/>.</summary>
    public void Stay() => _place.Value = Place;

    /// <summary>Lets the figure run to the place of the present points.</summary>
    /// <param name="owner">The animation ends when this component is destroyed.</param>
    public async Task Run(Component owner)
    {
        if (_place.Value is not { } from)
            return;

        _running.Kill();
        _running = Tween.Value(from, PlaceOf(read()), SecondsOfGain, place => _place.Value = place).Delay(SecondsBeforeGain).Ease(Ease.InOutSine).For(owner);
        await GameTask.Until(() => !_running.IsAlive);
        _place.Value = null;
    }

    /// <summary>Converts points into a place. More points than the last mark needs count as the last mark.</summary>
    public float PlaceOf(int score)
    {
        var (low, high) = (0, marks.Count - 1);
        while (low < high)
        {
            var middle = (low + high + 1) / 2;
            if (marks[middle] <= score)
                low = middle;
            else
                high = middle - 1;
        }

        return first + low + (low < marks.Count - 1 ? Math.Clamp((score - marks[low]) / (float)(marks[low + 1] - marks[low]), 0, 1) : 0);
    }

    private int ScoreAt(float place)
    {
        var mark = Math.Clamp((int)(place - first), 0, marks.Count - 1);
        return mark == marks.Count - 1 ? read() : (int)float.Lerp(marks[mark], marks[mark + 1], place - first - mark);
    }
}
