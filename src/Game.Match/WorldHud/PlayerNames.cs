using System.Numerics;

namespace Game.Match.WorldHud;

/// <summary>Keeps a crowd legible: where names would lie over each other, only those nearest to the player are shown.</summary>
internal sealed class PlayerNames
{
    private readonly List<PlayerUIRenderer> _labels = [];
    private readonly List<Rect> _taken = [];
    private readonly Comparison<PlayerUIRenderer> _byRank;
    private Vector2 _middle;
    private int _frame = -1;

    public PlayerNames() => _byRank = Compare;

    public void Add(PlayerUIRenderer label) => _labels.Add(label);

    public void Remove(PlayerUIRenderer label) => _labels.Remove(label);

    /// <summary>Does its work once a frame, no matter how many ask for it.</summary>
    public void Arrange()
    {
        var frame = Runtime.Current.Time.FrameCount;
        if (_frame == frame)
            return;

        _frame = frame;
        _middle = _labels.Find(static label => label.IsOwn) is var own && own.Exists() ? own.NameArea.Center : default;
        _labels.Sort(_byRank);
        foreach (var label in _labels)
        {
            var area = label.NameArea;
            var isFree = label.IsLegible;
            for (var i = 0; i < _taken.Count && isFree; i++)
                isFree = !_taken[i].Overlaps(area);

            label.ShowsName = isFree;
            if (isFree)
                _taken.Add(area);

            if (label.IsLegible)
                _taken.Add(label.BarArea);
        }

        _taken.Clear();
    }

    /// <summary>Whose name is shown keeps it, or else names would flicker whenever two run side by side.</summary>
    private int Compare(PlayerUIRenderer one, PlayerUIRenderer other) =>
        one.IsOwn != other.IsOwn ? other.IsOwn.CompareTo(one.IsOwn)
        : one.ShowsName != other.ShowsName ? other.ShowsName.CompareTo(one.ShowsName)
        : Vector2.DistanceSquared(one.NameArea.Center, _middle).CompareTo(Vector2.DistanceSquared(other.NameArea.Center, _middle));
}
