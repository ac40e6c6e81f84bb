using System.Numerics;

namespace Game.Match.Attacks;

/// <summary>Hears that a trap closes, and where it bites.</summary>
public interface ITrap
{
    void ActivateTrap(Vector3 position);
}
