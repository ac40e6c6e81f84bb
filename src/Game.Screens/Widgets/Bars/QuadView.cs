/*
 * Draws one step of a bar in one of four looks: the bar that owns the mark sets State, and Look
 * turns it into the panel look assigned to that state.
 */
using Engine.Ui;

namespace Game.Screens.Widgets;

public enum QuadViewState
{
    CompleteNow,
    CompletedPast,
    NeverCompleted,
    LostPoints,
}

/// <summary>The mark of a step.</summary>
public sealed partial class QuadView : UiBehaviour
{
    [Field] private PanelLook _completeNow = null!;
    [Field] private PanelLook _completedPast = null!;
    [Field] private PanelLook _neverCompleted = null!;
    [Field] private PanelLook _lostPoints = null!;

    [Part] public RectTransform PrizeContainer { get; private set; } = null!;

    [Bind] public partial QuadViewState State { get; set; } = QuadViewState.NeverCompleted;

    /// <summary>The text on the mark.</summary>
    [Bind] public partial string Milestone { get; set; } = "";

    /// <summary>
    /// A new state needs its own look field and case here, since a value without a case throws
    /// instead of falling back to another look.
    /// </summary>
    [Bind]
    public PanelLook Look => State switch
    {
        QuadViewState.CompleteNow => _completeNow,
        QuadViewState.CompletedPast => _completedPast,
        QuadViewState.NeverCompleted => _neverCompleted,
        QuadViewState.LostPoints => _lostPoints,
        _ => throw new ArgumentOutOfRangeException("state"),
    };
}
