namespace Game.Match.Specials;

/// <summary>Shows the specials and passives of its player.</summary>
public interface ISpecial
{
    void StartSpecial(SpecialProperties properties)
    {
    }

    void StopSpecial(SpecialProperties properties)
    {
    }

    void StartPassive(SpecialProperties properties)
    {
    }

    void StopPassive(SpecialProperties properties)
    {
    }
}
