namespace Game.Match.Specials;

/// <summary>Hears, on clients, when its player becomes invisible and visible.</summary>
public interface IInvisibilityState
{
    void OnChangeInvisibilityState(InvisibilityState oldState, InvisibilityState newState);
}
