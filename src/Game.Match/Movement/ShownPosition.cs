using System.Numerics;
using Game.Platform.Interpolation;

namespace Game.Match.Movement;

/// <summary>Where a character is seen: it glides after its place, which changes in ticks, and slowly gives in where the server corrects it.</summary>
public struct ShownPosition(Vector2 place)
{
    /// <summary>Farther than this it does not glide but appears there.</summary>
    private const float LongestGlide = 10;

    /// <summary>In this time two thirds of a correction are made up for.</summary>
    private const float SecondsOfCorrection = 0.3f;

    private Vector2Interpolator _position = new(place, LongestGlide);
    private Vector2 _place = place;
    private Vector2 _step;
    private Vector2 _error;
    private int _tick;
    private int _corrections;

    public readonly Vector2 Value => _position.CurrentValue;

    /// <summary>Runs each frame, after its ticks.</summary>
    /// <param name="corrections">How often the server has corrected the character so far.</param>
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
