namespace Game.Match.Movement;

/// <summary>What one effect adds to a character's speed; others add to the same sum, so only that much may be taken away again.</summary>
public struct SpeedShare
{
    private const float SmallestChange = 1e-6f;

    /// <summary>Units per second.</summary>
    public float Added { get; private set; }

    /// <summary>On the server, adds that much in place of what was added before; false when nothing changes.</summary>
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
