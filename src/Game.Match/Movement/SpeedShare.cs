namespace Game.Match.Movement;

/// <summary>The additional speed from one effect. All effects share one sum, so each must take away exactly what it has added.</summary>
public struct SpeedShare
{
    private const float SmallestChange = 1e-6f;

    /// <summary>The added speed in world units per second.</summary>
    public float Added { get; private set; }

    /// <summary>On the server, replaces the speed that was added before; false when nothing changes.</summary>
    public bool Set(MovementController movement, float speed)
    {
        if (!movement.Exists() || MathF.Abs(speed - Added) < SmallestChange)
            return false;

        movement.AdditionalSpeed += speed - Added;
        Added = speed;
        movement.ResetSpeed(0);
        return true;
    }
}
