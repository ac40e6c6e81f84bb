namespace Game.Match.Health;

/// <summary>Hears that its object has dodged a hit.</summary>
public interface IDodge
{
    void OnDodge();
}

/// <summary>Knows whether its object can dodge a hit now.</summary>
public interface IDodgeable
{
    bool CanDodge();
}
