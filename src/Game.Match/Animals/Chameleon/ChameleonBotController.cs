using Game.Match.Bots;

namespace Game.Match.Animals;

/// <summary>Plays the chameleon, who disappears as soon as it has found somebody.</summary>
[Plays(CharacterEnum.Chameleon)]
public sealed partial class ChameleonBotController : PlayerBotController
{
    protected override bool CheckUseSpecial() => Memory.Target.Exists() && Special.IsReady;

    protected override void UseSpecial() => Special.Press(Special.ToTarget, ticksWithoutAim: 10);
}
