using System.Numerics;

namespace Game.Match.Movement;

/// <summary>Extrapolation: sums the forces that already act on a character, but are not visible yet in its delayed position.</summary>
public sealed class ForcePrediction
{
    /// <summary>The forces, sorted by tick.</summary>
    private readonly List<(Vector2 Force, int Tick)> _forcesDir = [];

    public Vector2 PredictedDisplacement { get; private set; }

    public void UpdatePrediction(int currentTick, int lerp)
    {
        while (_forcesDir.Count > 0 && _forcesDir[0].Tick < currentTick - 2 * lerp)
            _forcesDir.RemoveAt(0);

        PredictedDisplacement = Vector2.Zero;
        foreach (var (force, tick) in _forcesDir)
        {
            if (currentTick - lerp < tick && tick <= currentTick)
                PredictedDisplacement += force;
        }
    }

    public void AddForce(Vector2 dir, int tick)
    {
        var place = _forcesDir.Count;
        while (place > 0 && _forcesDir[place - 1].Tick >= tick)
            place--;

        _forcesDir.Insert(place, (dir, tick));
    }

    public void Clear()
    {
        _forcesDir.Clear();
        PredictedDisplacement = Vector2.Zero;
    }
}
