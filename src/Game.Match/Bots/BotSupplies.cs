using System.Numerics;
using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Platform.Geometry;
using Game.Platform.Objects;

namespace Game.Match.Bots;

/// <summary>Uses a bot's med-kits and consumables.</summary>
[Reusable]
public sealed partial class BotSupplies(PlayerBotController bot)
{
    private bool _hasSpentSavedMedKit;

    private GameInventoryController Inventory => bot.Inventory;

    private Vector2 Forward => bot.Transform.Forward.ToVector2();

    public bool HasPotion => Inventory.HasSkillInSlot(InventorySlotType.FirstMedKit) || Inventory.HasSkillInSlot(InventorySlotType.SecondMedKit);

    public bool SlotsPotionIsFull => Inventory.HasSkillInSlot(InventorySlotType.FirstMedKit) && Inventory.HasSkillInSlot(InventorySlotType.SecondMedKit);

    public bool SlotsConsumableIsFull => Inventory.HasSkillInSlot(InventorySlotType.FirstConsumable) && Inventory.HasSkillInSlot(InventorySlotType.SecondConsumable);

    /// <summary>Weight of the bot's med-kits when it compares itself with an opponent, from 0 to 3.</summary>
    public int PotionCount =>
        (Inventory.HasSkillInSlot(InventorySlotType.FirstMedKit) ? 1 : 0) + (Inventory.HasSkillInSlot(InventorySlotType.SecondMedKit) ? 2 : 0);

    /// <summary>Gives the bot a saved med-kit when it is hurt among the last players, and uses it at once.</summary>
    /// <remarks>A bot that plays for an absent player has only what the player has. Otherwise, leaving for some seconds would heal.</remarks>
    public void HealAmongLast()
    {
        if (!bot.BotProfile.SavesMedKit || !bot.Combat.IsAmongLast || bot.Health.CurrentHealthPercent >= bot.BotProfile.LowHealthPercentThreshold)
            return;

        if (!_hasSpentSavedMedKit && !HasPotion && bot.Player.IsBot)
            Inventory.AddSkill(GameCore.Config.SkillsConfig.GetSkillObject(SkillCategory.MedKit, SkillSubCategory.Heal).GetSkillProfile(SkillRarity.None)!, out _);

        _hasSpentSavedMedKit = true;
        UsePotion();
    }

    public void UsePotion()
    {
        var slot = Inventory.HasSkillInSlot(InventorySlotType.FirstMedKit) ? InventorySlotType.FirstMedKit : InventorySlotType.SecondMedKit;
        if (Inventory.HasSkillInSlot(slot))
            bot.Send(new HealGameInput(slot, GameCore.Tick));
    }

    public void TryUseConsumables()
    {
        if (!UseTrap() && !UseShield())
            UseBox();

        Use(SkillSubCategory.Barrel, Vector2.Zero);
        Use(SkillSubCategory.AbilitySystemSpecial, Forward);
    }

    private bool UseTrap() => !IsInTrapArea() && Use(SkillSubCategory.Trap, Forward);

    private bool UseShield() =>
        (bot.Health.MaxShield <= 0 || 2 * bot.Health.CurrentShield < bot.Health.MaxShield) && Use(SkillSubCategory.BulletProof, Vector2.Zero);

    /// <summary>A bot that retreats places a crate between itself and its target.</summary>
    private void UseBox()
    {
        if (bot.Memory.Target is var target && target.Exists() && !bot.CanIWinThisBattle(target))
            Use(SkillSubCategory.DestructibleBox, bot.Special.ToTarget);
    }

    private bool Use(SkillSubCategory kind, Vector2 direction)
    {
        var slot = FindConsumable(kind);
        if (slot == InventorySlotType.None)
            return false;

        bot.Send(new ConsumableGameInput(slot, GameCore.Tick, direction, 0));
        return true;
    }

    private InventorySlotType FindConsumable(SkillSubCategory kind)
    {
        if (Inventory.GetSkillInSlot(InventorySlotType.FirstConsumable)?.SubCategory == kind)
            return InventorySlotType.FirstConsumable;

        return Inventory.GetSkillInSlot(InventorySlotType.SecondConsumable)?.SubCategory == kind ? InventorySlotType.SecondConsumable : InventorySlotType.None;
    }

    /// <summary>True if a trap here would block a way that all players need.</summary>
    private bool IsInTrapArea()
    {
        var areas = SceneObjectContainer.GetSceneObjectsWithTag("TrapArea");
        for (var i = 0; i < areas.Count; i++)
        {
            if (areas[i].GetComponent<BotAreaPoint>() is { } area && area.IsPointInside(bot.Transform.Position))
                return true;
        }

        return false;
    }
}
