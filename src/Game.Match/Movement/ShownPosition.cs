using System.Numerics;
using Game.Platform.Interpolation;

namespace Game.Match.Movement;

/// <summary>The position at which a character is drawn. It moves smoothly between ticks, and blends in the server's corrections slowly.</summary>
public struct ShownPosition(Vector2 place)
{
    /// <summary>Distance in world units above which the character jumps to its place without moving there.</summary>
    private const float LongestGlide = 10;

    /// <summary>Seconds in which two thirds of a correction are blended in.</summary>
    private const float SecondsOfCorrection = 0.3f;

    private Vector2Interpolator _position = new(place, LongestGlide);
    private Vector2 _place = place;
    private Vector2 _step;
    private Vector2 _error;
    private int _tick;
    private int _corrections;

    public readonly Vector2 Value => _position.CurrentValue;

    /// <summary>Called in each frame, after its ticks.</summary>
    /// <param name="corrections">The number of corrections by the server so far.</param>
    public void Update(Vector2 place, int tick, int corrections)
    {
        if (tick != _tick)
        {
            var step = place - _place;
            if (corrections == _corrections)
                _step = step;
            else
                _error += step - _step;

            if (_error.Length() > LongestGlide)
                _error = Vector2.Zero;

            (_place, _tick, _corrections) = (place, tick, corrections);
        }

        _error *= MathF.Exp(-Runtime.Current.Time.Delta / SecondsOfCorrection);
        _position.UpdateValue(place - _error);
    }
}
