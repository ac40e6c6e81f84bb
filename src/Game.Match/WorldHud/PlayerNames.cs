using System.Numerics;

namespace Game.Match.WorldHud;

/// <summary>Keeps a crowd legible: where names and healths would lie over each other, those further away from the player make room. A name that finds none beside its animal is hidden.</summary>
internal sealed class PlayerNames
{
    /// <summary>From further away nobody finds the animal; in units of the displays' parent.</summary>
    private const float MostUp = 130;

    private const float MostDown = 60;

    /// <summary>A pile of names tells nobody whose they are: only that of the nearest opponent goes as far as healths do.</summary>
    private const float MostOfName = 30;

    /// <summary>Who has made room goes back, and who has lost his name gets it again, only this far beside the others: he would tremble whenever two run side by side.</summary>
    private const float Calm = 16;

    /// <summary>So much nearer to the player is somebody who takes another's place.</summary>
    private const float Nearer = 0.7f;

    private readonly List<PlayerUIRenderer> _labels = [];
    private readonly List<Rect> _taken = [];
    private int _frame = -1;

    public void Add(PlayerUIRenderer label) => _labels.Add(label);

    public void Remove(PlayerUIRenderer label) => _labels.Remove(label);

    /// <summary>Does its work once a frame, no matter how many ask for it.</summary>
    public void Arrange()
    {
        var frame = Runtime.Current.Time.FrameCount;
        if (_frame == frame)
            return;

        _frame = frame;
        Rank();
        foreach (var label in _labels)
        {
            if (!label.IsLegible)
            {
                (label.ShowsName, label.Room) = (false, 0);
                continue;
            }

            var (whole, bar) = (label.WholeArea, label.BarArea);
            var (mostUp, mostDown) = _taken.Count < 2 ? (MostUp, MostDown) : (MostOfName, MostOfName);
            var room = FindRoom(label.ShowsName ? whole : Widen(whole), label.Room, mostUp, mostDown);
            label.ShowsName = room != null;
            label.Room = room ?? FindRoom(bar, label.Room, MostUp, MostDown) ?? 0;
            var area = label.ShowsName ? whole : bar;
            _taken.Add(area with { Y = area.Y + label.Room });
        }

        _taken.Clear();
    }

    /// <summary>The player himself comes first, then who is near him. One step towards that order in each frame is enough.</summary>
    private void Rank()
    {
        var middle = _labels.Find(static label => label.IsOwn) is var own && own.Exists() ? own.BarArea.Center : default;
        for (var i = _labels.Count - 1; i > 0; i--)
        {
            if (_labels[i].IsOwn || (!_labels[i - 1].IsOwn && Distance(_labels[i]) < Distance(_labels[i - 1]) * Nearer))
                (_labels[i], _labels[i - 1]) = (_labels[i - 1], _labels[i]);
        }

        float Distance(PlayerUIRenderer label) => Vector2.Distance(label.BarArea.Center, middle);
    }

    /// <summary>The shortest way up or down to where nothing else is written, and rather to where the display stands already.</summary>
    private float? FindRoom(Rect area, float before, float mostUp, float mostDown)
    {
        if (IsFree(before == 0 ? area : Widen(area)))
            return 0;

        float? best = null;
        foreach (var other in _taken)
        {
            Try(other.Max.Y - area.Y);
            Try(other.Y - area.Max.Y);
        }

        return best;

        void Try(float room)
        {
            if (room >= -mostDown && room <= mostUp && (best == null || Cost(room) < Cost(best.Value)) && IsFree(area with { Y = area.Y + room }))
                best = room;
        }

        float Cost(float room) => MathF.Abs(room) + 2 * MathF.Abs(room - before);
    }

    private static Rect Widen(Rect area) => area with { X = area.X - Calm, Width = area.Width + 2 * Calm };

    private bool IsFree(Rect area)
    {
        // Neighbours that touch may differ by a rounding error.
        area = area.Expand(-0.5f);
        foreach (var other in _taken)
        {
            if (other.Overlaps(area))
                return false;
        }

        return true;
    }
}
