namespace Game.Screens.TrophyRoad;

/// <summary>The player on a road, who runs on to where his last gain has brought him.</summary>
/// <remarks>Places count in marks, however much lies between two of them: 2.5 is halfway from the third to the fourth.</remarks>
/// <param name="marks">What each mark asks for, rising.</param>
/// <param name="read">What the player has.</param>
/// <param name="first">The place of the first mark.</param>
public sealed class RoadRunner(IReadOnlyList<int> marks, Func<int> read, int first = 0)
{
    private const float SecondsBeforeGain = 0.4f;
    private const float SecondsOfGain = 1.25f;

    private readonly Observable<float?> _place = new();
    private Tween _running;

    /// <summary>Where he stands, or runs.</summary>
    public float Place => _place.Value ?? PlaceOf(read());

    /// <summary>What he has, or had when he was there.</summary>
    public int Score => _place.Value is { } place ? ScoreAt(place) : read();

    /// <summary>He has gained something that has not been counted here.</summary>
    public bool IsHeld => _place.Value != null;

    /// <summary>Stands where he was with less than he has now.</summary>
    public void Hold(int before) => _place.Value = before < read() ? PlaceOf(Math.Max(0, before)) : null;

    /// <summary>Stays where he is, whatever he gains, until somebody holds him elsewhere or lets him run.</summary>
    public void Stay() => _place.Value = Place;

    /// <summary>Runs from there to where he is now.</summary>
    /// <param name="owner">Goes on no longer than this.</param>
    public async Task Run(Component owner)
    {
        if (_place.Value is not { } from)
            return;

        _running.Kill();
        _running = Tween.Value(from, PlaceOf(read()), SecondsOfGain, place => _place.Value = place).Delay(SecondsBeforeGain).Ease(Ease.InOutSine).For(owner);
        await GameTask.Until(() => !_running.IsAlive);
        _place.Value = null;
    }

    /// <summary>The place that so much reaches; the road ends at its last mark.</summary>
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
