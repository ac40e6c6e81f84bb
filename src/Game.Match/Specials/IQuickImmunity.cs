namespace Game.Match.Specials;

/// <summary>Hears when nothing can harm its player for a moment.</summary>
public interface IQuickImmunity
{
    void OnStartQuickImmunity();

    void OnEndQuickImmunity();
}
