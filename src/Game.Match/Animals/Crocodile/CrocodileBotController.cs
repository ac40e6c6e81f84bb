using Game.Match.Bots;
using Game.Match.Inventory;
using Game.Match.Skills;

namespace Game.Match.Animals;

/// <summary>Plays the crocodile. It bites enemies nearby, with a random range each time.</summary>
[Plays(CharacterEnum.Crocodile)]
public sealed partial class CrocodileBotController : StrikingBotController
{
    private const float ShareOfRange = 0.9f;

    protected override float Reach => ShareOfRange * Special.Get<float>(NetworkDataType.MinValue);

    protected override bool CheckUseSpecial() => !Special.IsNeeded && base.CheckUseSpecial();

    protected override void UseSpecial()
    {
        if (!Special.IsReady || Inventory.GetSkillInSlot(InventorySlotType.Special) is not { SkillData: var bite })
            return;

        // A player can charge the bite for any time, so the bot picks a random one.
        var range = float.Lerp(bite.Get<float>(NetworkDataType.MinValue), bite.Get<float>(NetworkDataType.MaxValue), (float)_random.NextDouble());
        bite.Set(range, NetworkDataType.Range);
        Special.Press(Special.ToTarget, ticksWithoutAim: 30);
    }
}
