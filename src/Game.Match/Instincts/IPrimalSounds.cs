namespace Game.Match.Instincts;

/// <summary>Gives a character other sounds while its primal instinct is awake.</summary>
public interface IPrimalSounds
{
    void SetPrimalSubstituteSounds(bool value);
}
