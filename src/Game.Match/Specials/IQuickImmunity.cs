namespace Game.Match.Specials;

/// <summary>Called when its player becomes immune for a moment, and when this ends.</summary>
public interface IQuickImmunity
{
    void OnStartQuickImmunity();

    void OnEndQuickImmunity();
}
