using System.Numerics;

namespace Game.Match.Arena;

/// <summary>Caches a yes-or-no answer for every block of the ground.</summary>
internal sealed class BlockMap
{
    /// <summary>Distance from a block's middle to its corners, in world units.</summary>
    public const float Reach = Size * 0.7072f;

    private const float Size = 4.5f;

    private readonly Vector2 _min;
    private readonly int _columns;
    private readonly bool[] _answers;

    public BlockMap(Vector2 min, Vector2 max, Func<Vector2, bool> answer)
    {
        // Objects may stand slightly outside of their own cell.
        _min = min - new Vector2(Size);
        _columns = (int)((max.X - _min.X) / Size) + 2;
        _answers = new bool[_columns * ((int)((max.Y - _min.Y) / Size) + 2)];
        for (var i = 0; i < _answers.Length; i++)
            _answers[i] = answer(_min + new Vector2(i % _columns + 0.5f, i / _columns + 0.5f) * Size);
    }

    public bool this[Vector2 place]
    {
        get
        {
            var block = (place - _min) / Size;
            var index = (int)MathF.Floor(block.Y) * _columns + (int)MathF.Floor(block.X);
            return index >= 0 && index < _answers.Length && _answers[index];
        }
    }
}
