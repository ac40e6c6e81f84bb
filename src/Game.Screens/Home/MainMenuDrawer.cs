using System.Numerics;
using Engine.Ui;

namespace Game.Screens.Home;

/// <summary>
/// A drawer whose content is visible or, if others need the space, hidden behind
/// a tab at the edge: <c>&lt;MainMenuDrawer isCollapsible="{HasTeam}"&gt;</c>.
/// </summary>
public sealed partial class MainMenuDrawer : UiBehaviour
{
    private const float SecondsToCome = 0.35f;
    private const float SecondsToLeave = 0.2f;

    [Part] private RectTransform _content = null!;

    [Bind] public partial bool IsCollapsible { get; set; }

    /// <summary>Whether there is something to do in it.</summary>
    [Bind] public partial bool HasNews { get; set; }

    [Bind] public partial bool IsOpen { get; private set; }

    [Bind] public bool IsClosed => IsCollapsible && !IsOpen;

    private Vector2 Place => IsClosed ? new Vector2(_content.Size.X, 0) : Vector2.Zero;

    [Handler]
    public void Toggle()
    {
        IsOpen = IsCollapsible && !IsOpen;
        Tween.Kill(_content);
        _content.SceneObject.SetActive(true);
        var motion = _content.TweenAnchoredMove(Place, IsOpen ? SecondsToCome : SecondsToLeave).Ease(IsOpen ? Ease.OutBack : Ease.InSine);
        if (!IsOpen)
            motion.OnComplete(Arrange);
    }

    protected override void Awake() => Arrange();

    partial void OnIsCollapsibleChanged()
    {
        IsOpen = false;
        Arrange();
    }

    private void Arrange()
    {
        Tween.Kill(_content);
        _content.AnchoredPosition = Place;
        _content.SceneObject.SetActive(!IsClosed);
    }
}
