using Engine.Ui;
using Game.Account;
using Game.Account.Reports;
using Game.Account.Routes;
using Game.Metagame;
using Game.Screens.Navigation;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.Reports;

/// <summary>The player who is reported.</summary>
/// <param name="Source">Where the report was started: "profile" or "chat".</param>
/// <param name="Message">The reported chat message.</param>
public sealed record Complaint(string DefendantId, string Source, string Message = "");

/// <summary>
/// Lets the player report another one to the moderators:
/// <c>Screens.Open&lt;ReportCreationPopupViewController&gt;(new Complaint(id, "chat", text))</c>.
/// </summary>
/// <remarks>Offer it only where <see cref="CanReport"/> allows it.</remarks>
[Screen]
public sealed partial class ReportCreationPopupViewController : PopupController<ReportCreationPopupView, Complaint>
{
    [Dependency] private static partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial IReports Reports { get; }
    [Dependency] private partial SceneWireframe Wireframe { get; }

    /// <summary>The player's description of what happened.</summary>
    [Bind] public partial string Description { get; set; } = "";

    /// <summary>Whether the player has confirmed that the report is meant seriously.</summary>
    [Bind] public partial bool IsSerious { get; set; }

    [Bind] public partial bool IsWaiting { get; private set; }

    [Bind] public int LongestDescription => 200;
    [Bind] public string Length => $"{Description.Length}/{LongestDescription}";
    [Bind] public bool CanSubmit => IsSerious && !IsWaiting && !string.IsNullOrWhiteSpace(Description);
    [Bind] public PrimaryButtonType SubmitType => CanSubmit ? PrimaryButtonType.Red : PrimaryButtonType.DisabledBlue;

    /// <summary>The reasons that the server accepts, with the keys of their texts.</summary>
    private static IReadOnlyDictionary<string, string> Reasons => Caches.Account.Config.ReportConfig.GetReasons();

    /// <summary>Whether reports are enabled, and the id is that of another player.</summary>
    public static bool CanReport(string playerId) => playerId.Length > 0 && playerId != Caches.PlayerCache.PublicId && Caches.FeatureToggleCache.FeatureStatus.ReportButton;

    protected override void Present()
    {
        base.Present();
        ViewInstance.Reason.Setup(Reasons.Values.Select(static text => KeyValuePair.Create(text, "")), null);
    }

    [Handler] private void Submit() => Send().Forget();

    private async Task Send()
    {
        if (!CanSubmit)
            return;

        IsWaiting = true;
        try
        {
            await Reports.CreateReport(new CreateReportArgs
            {
                DefendantId = Model.DefendantId,
                ClaimantMessage = Description,
                DefendantMessage = Model.Message,
                Reason = MetagameReportConfig.GetReasonKeyWithoutPrefix(Reasons.FirstOrDefault(reason => reason.Value == ViewInstance.Reason.SelectedOptionKey).Key ?? ""),
                Source = Model.Source,
            });
            Wireframe.ShowMessage("report_player_response", ToastMessageType.Confirmation);
            if (ViewInstance.Exists())
                Close();
        }
        catch (Exception failure) when (failure is RequestException or OperationCanceledException)
        {
            Wireframe.ShowMessage("unknown_error", ToastMessageType.Error);
        }
        finally
        {
            IsWaiting = false;
        }
    }

    [Sample] private static Complaint Sample() => new("5f3a91c2-famous", "profile");
    [Sample] private static void Sample(PlayerAccount account) => account.Player.Data.Id = "ann";
}

public sealed partial class ReportCreationPopupView : PopupView
{
    [Part] public DropdownWithTooltipView Reason { get; private set; } = null!;
}
