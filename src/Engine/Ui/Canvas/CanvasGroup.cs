namespace Engine.Ui;

/// <summary>Sets opacity and interactivity of its element and everything below it.</summary>
public sealed partial class CanvasGroup : UiBehaviour
{
    [Field] public float Alpha { get; set => field = Math.Clamp(value, 0, 1); } = 1;

    /// <summary>Whether controls inside the group react.</summary>
    [Field] public bool Interactable { get; set; } = true;

    /// <summary>Whether elements inside the group receive pointer events.</summary>
    [Field] public bool BlocksRaycasts { get; set; } = true;

    /// <summary>Whether groups above this one are ignored.</summary>
    [Field] public bool IgnoreParentGroups { get; set; }

    protected override void OnEnable() => RectTransform.TellCanvas();
    protected override void OnDisable() => RectTransform.TellCanvas();
}
