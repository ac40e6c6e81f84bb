using Game.Platform.Events;

namespace Game.Match.Effects;

/// <summary>Tells the match's screen what happened to one of the player's items.</summary>
public sealed class GameplayUIEventParams(EffectType effect) : ScriptableEventParams
{
    public EffectType Effect { get; } = effect;
}
