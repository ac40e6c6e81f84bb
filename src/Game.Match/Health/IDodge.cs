namespace Game.Match.Health;

/// <summary>Hears that its object has dodged a hit.</summary>
public interface IDodge
{
    void OnDodge();
}
