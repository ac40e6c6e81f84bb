using Game.Platform.Events;

namespace Game.Match.Effects;

/// <summary>Event for the match's user interface about one of the player's items.</summary>
public sealed class GameplayUIEventParams(EffectType effect) : ScriptableEventParams
{
    public EffectType Effect { get; } = effect;
}
