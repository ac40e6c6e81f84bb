namespace Game.Match.Health;

/// <summary>Knows whether its object can dodge a hit now.</summary>
public interface IDodgeable
{
    bool CanDodge();
}
