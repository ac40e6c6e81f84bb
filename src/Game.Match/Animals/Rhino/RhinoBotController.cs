/*
 * Makes the bot charge towards its target from within a distance of 9 once the special is ready,
 * unless IsNeeded holds it back.
 */
using Game.Match.Bots;

namespace Game.Match.Animals;

/// <summary>Plays the rhino, who runs its target over.</summary>
[Plays(CharacterEnum.Rhino)]
public sealed partial class RhinoBotController : PlayerBotController
{
    private const float Charge = 9;

    protected override bool CheckUseSpecial() => !Special.IsNeeded && Special.IsTargetWithin(Charge) && Special.IsReady;

    protected override void UseSpecial() => Special.Press(Special.ToTarget, ticksWithoutAim: 30);
}
