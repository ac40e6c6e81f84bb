using Game.Match.Bots;

namespace Game.Match.Animals;

/// <summary>Plays the flamingo. It dances to avoid damage.</summary>
[Plays(CharacterEnum.Flamingo)]
public sealed partial class FlamingoBotController : ShelteringBotController
{
    protected override bool IsSheltered => GetComponent<QuickImmunityController>() is { IsSpecialActive: true };
}
