namespace Engine.Ui;

/// <summary>Fades and switches everything at and below its element.</summary>
public sealed partial class CanvasGroup : UiBehaviour
{
    [Field] private float _alpha = 1;
    [Field] private bool _interactable = true;
    [Field] private bool _blocksRaycasts = true;
    [Field] private bool _ignoreParentGroups;

    public float Alpha
    {
        get => _alpha;
        set => _alpha = Math.Clamp(value, 0, 1);
    }

    /// <summary>Controls inside react.</summary>
    public bool Interactable
    {
        get => _interactable;
        set => _interactable = value;
    }

    /// <summary>Elements inside stop pointers.</summary>
    public bool BlocksRaycasts
    {
        get => _blocksRaycasts;
        set => _blocksRaycasts = value;
    }

    /// <summary>Groups above do not count here.</summary>
    public bool IgnoreParentGroups
    {
        get => _ignoreParentGroups;
        set => _ignoreParentGroups = value;
    }

    protected override void OnEnable() => RectTransform.TellCanvas();
    protected override void OnDisable() => RectTransform.TellCanvas();
}
