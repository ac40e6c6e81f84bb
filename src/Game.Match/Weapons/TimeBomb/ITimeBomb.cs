namespace Game.Match.Weapons;

/// <summary>Follows a bomb that lies somewhere until its time has come.</summary>
public interface ITimeBomb
{
    void OnExplode();

    /// <summary>It touched the ground, the first time with 0.</summary>
    void OnBounce(int number, bool isOnWater)
    {
    }
}
