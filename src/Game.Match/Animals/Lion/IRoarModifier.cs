namespace Game.Match.Animals;

/// <summary>Changes whom the lion's roar reaches.</summary>
public interface IRoarModifier
{
    bool IsComponentEnabled();

    float GetModifiedRange();

    /// <summary>Degrees; 360 for all around.</summary>
    short GetModifiedAngle();
}
