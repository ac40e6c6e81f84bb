namespace Game.Match.Specials;

/// <summary>Called when its player jumps over an obstacle.</summary>
public interface IJumpObstacles
{
    void OnStartJump();

    void OnEndJump();
}
