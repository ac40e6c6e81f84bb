/*
 * Stands on the Carrier template of StatusWorld and writes down, in order, which effects start and
 * stop and how stacks change. StatusWorld.Shown joins a client's list into one text for the tests.
 */
using Game.Match.Effects;
using Game.Match.Status;

namespace Game.Match.Tests.Status;

/// <summary>Records the effects and stacks that it is told to show.</summary>
public sealed partial class StatusDisplay : Behaviour, IEffect, IStack
{
    public List<string> Heard { get; } = [];

    public void StartEffect(EffectType effect, float durationInSeconds, params object[] objects) => Heard.Add($"+{effect}");

    public void StopEffect(EffectType effect, params object[] objects) => Heard.Add($"-{effect}");

    /// <summary>
    /// Updates are left out, so they never appear in the texts that the tests compare.
    /// </summary>
    public void UpdateEffect(EffectType effect, params object[] objects)
    {
    }

    public void OnStackChange(StackType type, int stacks) => Heard.Add($"{type}:{stacks}");
}
