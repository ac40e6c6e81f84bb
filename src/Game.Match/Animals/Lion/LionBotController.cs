using Game.Match.Bots;
using Game.Match.Skills;

namespace Game.Match.Animals;

/// <summary>Plays the lion. It roars at enemies nearby.</summary>
[Plays(CharacterEnum.Lion)]
public sealed partial class LionBotController : StrikingBotController
{
    protected override float Reach => 0.8f * Special.Get<float>(NetworkDataType.Range);

    protected override void UseSpecial() => Special.Press(Special.ToTarget, ticksWithoutAim: 10);
}
