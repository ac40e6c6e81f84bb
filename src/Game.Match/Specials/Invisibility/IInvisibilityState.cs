namespace Game.Match.Specials;

/// <summary>Called on clients when its player becomes invisible or visible.</summary>
public interface IInvisibilityState
{
    void OnChangeInvisibilityState(InvisibilityState oldState, InvisibilityState newState);
}
