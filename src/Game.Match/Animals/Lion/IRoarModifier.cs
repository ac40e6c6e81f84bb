namespace Game.Match.Animals;

/// <summary>Changes the range of the lion's roar.</summary>
public interface IRoarModifier
{
    bool IsComponentEnabled();

    float GetModifiedRange();

    /// <summary>Angle in degrees; 360 for all directions.</summary>
    short GetModifiedAngle();
}
