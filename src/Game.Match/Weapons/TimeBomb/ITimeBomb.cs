namespace Game.Match.Weapons;

/// <summary>Follows a bomb that lies somewhere until its time has come.</summary>
public interface ITimeBomb
{
    void OnExplode();
}
