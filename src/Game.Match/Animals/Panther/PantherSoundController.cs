using Game.Match.Items;
using Game.Match.Specials;
using Game.Platform.Sound;

namespace Game.Match.Animals;

/// <summary>The panther is heard when it leaps, and never when it hides.</summary>
[Voice("panther")]
public sealed class PantherSoundController : CharacterSoundController
{
    public override void StartSpecial(SpecialProperties properties)
    {
        if (properties.Name != HideAndPounceController.Special)
            return;

        if (GetComponent<PrimalInstinct>() is { IsEnabled: true })
        {
            PlayCharacterSound(SoundType.CharacterPrimalSkill1);
            PlayCharacterSound(SoundType.CharacterVOSpecial);
        }
        else
            base.StartSpecial(properties);
    }
}
