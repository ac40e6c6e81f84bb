namespace Engine.Ui;

/// <summary>Fades and switches everything at and below its element.</summary>
public sealed partial class CanvasGroup : UiBehaviour
{
    [Field] public float Alpha { get; set => field = Math.Clamp(value, 0, 1); } = 1;

    /// <summary>Controls inside react.</summary>
    [Field] public bool Interactable { get; set; } = true;

    /// <summary>Elements inside stop pointers.</summary>
    [Field] public bool BlocksRaycasts { get; set; } = true;

    /// <summary>Groups above do not count here.</summary>
    [Field] public bool IgnoreParentGroups { get; set; }

    protected override void OnEnable() => RectTransform.TellCanvas();
    protected override void OnDisable() => RectTransform.TellCanvas();
}
