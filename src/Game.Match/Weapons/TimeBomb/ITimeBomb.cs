namespace Game.Match.Weapons;

/// <summary>Observes a bomb until it explodes.</summary>
public interface ITimeBomb
{
    void OnExplode();

    /// <summary>Called when the bomb touches the ground, with the number of the bounce, from 0.</summary>
    void OnBounce(int number, bool isOnWater)
    {
    }
}
