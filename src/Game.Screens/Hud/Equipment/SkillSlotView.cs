/*
 * Polls the inventory of the watched player in Update and mirrors one slot of it: icon, outline
 * colour, cooldown and amount. The amount and cooldown are passed on at each update, while the
 * sprite and outline change only when the skill profile is another object than the one in _shown.
 * OnEnable clears what is remembered, so the next update writes the amount again, and a present
 * skill's sprite and outline too.
 */
using System.Globalization;
using Engine.Ui;
using Game.Match.Inventory;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;

namespace Game.Screens.Hud.Equipment;

/// <summary>Shows what the watched player has in a slot, and when it is ready.</summary>
public sealed partial class SkillSlotView : UiBehaviour
{
    [Dependency] private partial MainPlayerHolder? MainPlayer { get; }

    private const float SecondsToPulse = 0.1f;

    [Field] private InventorySlotType _slot;
    [Part] private Image _icon = null!;
    [Part] private Image _outline = null!;
    [Part] private Image _cooldown = null!;
    [Part] private Text _amount = null!;

    private SkillProfile? _shown;
    private int _shownAmount = -1;
    /// <summary>
    /// Starts as true, so that a slot without a cooldown does not pulse when it first appears.
    /// </summary>
    private bool _fullCooldown = true;

    protected override void OnEnable() => (_shown, _shownAmount) = (null, -1);

    protected override void Update()
    {
        var inventory = MainPlayer?.InventoryHolder.Behaviour;
        // The first med kit slot accepts any med kit in the inventory, not just the content of
        // that slot.
        var skill = !inventory.Exists() ? null : _slot == InventorySlotType.FirstMedKit ? inventory.GetAnySkillProfile(SkillCategory.MedKit)?.Skill : inventory.GetSkillInSlot(_slot);
        _icon.SceneObject.SetActive(skill != null);
        SetAmount(skill != null && _slot == InventorySlotType.FirstMedKit ? inventory!.QuantityOfHealthKit() : 0);
        SetCooldown(skill == null ? 0 : Math.Clamp(inventory!.GetCooldownTimePercentLeft(_slot), 0, 1));
        if (ReferenceEquals(_shown, skill))
            return;

        _shown = skill;
        _outline.Color = skill is { Rarity: > SkillRarity.Common } ? GameCore.Config.SkillsConfig.GetRarityColor(skill.Rarity) : Color.Clear;
        if (skill != null)
            _icon.Sprite = GameCore.Config.SkillsConfig.GetSkillObject(skill).GetSpriteRarity(skill.Rarity);
    }

    private void SetCooldown(float cooldown)
    {
        _cooldown.FillAmount = cooldown;
        if (cooldown > 0)
        {
            _fullCooldown = false;
        }
        else if (!_fullCooldown)
        {
            _fullCooldown = true;
            // Completes a pulse that is still running, because a new one would otherwise start
            // from a half-grown icon.
            Tween.Kill(_icon.RectTransform, complete: true);
            _icon.RectTransform.TweenScale(1.2f, SecondsToPulse).Ease(Ease.OutSine).Loops(2, LoopMode.Yoyo);
        }
    }

    private void SetAmount(int amount)
    {
        if (_shownAmount == amount)
            return;

        _shownAmount = amount;
        _amount.Value = amount > 1 ? string.Create(CultureInfo.InvariantCulture, $"x{amount}") : "";
    }
}
