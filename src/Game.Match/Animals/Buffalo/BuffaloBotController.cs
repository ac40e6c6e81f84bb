using Game.Match.Bots;
using Game.Match.Skills;

namespace Game.Match.Animals;

/// <summary>Plays the buffalo, who charges at whoever is near enough to be tossed.</summary>
[Plays(CharacterEnum.Buffalo)]
public sealed partial class BuffaloBotController : PlayerBotController
{
    private const float ShareOfRange = 0.8f;

    protected override bool CheckUseSpecial() => Special.IsTargetWithin(ShareOfRange * Special.Get(NetworkDataType.Range)) && Special.IsReady;

    protected override void UseSpecial() => Special.Press(Special.Ahead, ticksWithoutAim: 10);
}
