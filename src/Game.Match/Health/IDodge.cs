namespace Game.Match.Health;

/// <summary>Called when its object has dodged a hit.</summary>
public interface IDodge
{
    void OnDodge();
}

/// <summary>Tells whether its object can dodge a hit now.</summary>
public interface IDodgeable
{
    bool CanDodge();
}
