using Engine.Ui;

namespace Game.Screens.Hud;

/// <summary>A team's points, as a share of those needed for the victory.</summary>
public sealed partial class ScoreBarView : UiBehaviour
{
    [Bind] public partial long Score { get; set; }
    [Bind] public partial float TotalPoints { get; set; } = 1;

    [Bind] public float Share => TotalPoints > 0 ? Math.Clamp(Score / TotalPoints, 0, 1) : 0;

    public void Initialize(int totalPoints) => (TotalPoints, Score) = (totalPoints, 0);

    public void UpdateScore(long toValue) => Score = toValue;
}
