using System.Globalization;

namespace Game.LiveOps.Modules;

/// <summary>Receives the player's actions in the "blast" minigame from its screens. The game itself implements the boards.</summary>
public interface IBlastModule
{
    void ShowBlastRequested(int blastId, int boardId);
    void ShowBlastSuccess(int blastId, int boardId);
    void ShowBlastFailure(int blastId, int boardId, BlastError? error);
    void ShowBlastDismiss(int blastId, int boardId);

    /// <param name="symbolIndex">The number of the symbol, from 1.</param>
    void FlipSymbolRequested(int blastId, int boardId, int symbolIndex);

    /// <inheritdoc cref="FlipSymbolRequested"/>
    void FlipSymbolSuccess(int blastId, int boardId, int symbolIndex);

    /// <inheritdoc cref="FlipSymbolRequested"/>
    void FlipSymbolFailure(int blastId, int boardId, int symbolIndex, BlastError? error);
}

/// <param name="ErrorType">The server's code, or the kind of failure.</param>
public sealed record BlastError(string ErrorType, string ErrorMessage);

/// <param name="ApiUrl">The address of the live-ops service for blasts.</param>
public sealed record BlastOptions(string ApiUrl = "");

/// <summary>Reports blasts to analytics, in the common form of all live-ops modules.</summary>
public sealed class BlastModule(IAnalyticsWrapper analytics) : IBlastModule, ILiveopsModule
{
    public event OnLiveopsModuleInitialized? OnInitialize;

    public string ModuleName => "Blast";

    public void Initialize() => OnInitialize?.Invoke(new LiveopsModuleInitializedEventArgs(ModuleName, ModuleStage.Initialized));

    public void ShowBlastRequested(int blastId, int boardId) => Report("show_requested", blastId, boardId);
    public void ShowBlastSuccess(int blastId, int boardId) => Report("show_success", blastId, boardId);
    public void ShowBlastFailure(int blastId, int boardId, BlastError? error) => Report("show_failure", blastId, boardId, error: error ?? NoError);
    public void ShowBlastDismiss(int blastId, int boardId) => Report("show_dismiss", blastId, boardId);

    public void FlipSymbolRequested(int blastId, int boardId, int symbolIndex) => Report("flip_symbol_requested", blastId, boardId, symbolIndex);
    public void FlipSymbolSuccess(int blastId, int boardId, int symbolIndex) => Report("flip_symbol_success", blastId, boardId, symbolIndex);
    public void FlipSymbolFailure(int blastId, int boardId, int symbolIndex, BlastError? error) => Report("flip_symbol_failure", blastId, boardId, symbolIndex, error ?? NoError);

    public void Dispose()
    {
    }

    private static BlastError NoError => new("", "");

    private static string Write(int number) => number.ToString(CultureInfo.InvariantCulture);

    private void Report(string what, int blastId, int boardId, int? symbolIndex = null, BlastError? error = null)
    {
        var parameters = new Dictionary<string, string> { ["blast_id"] = Write(blastId), ["board_id"] = Write(boardId) };
        if (symbolIndex is { } index)
            parameters["symbol_index"] = Write(index);

        if (error != null)
            (parameters["error_type"], parameters["error_message"]) = (error.ErrorType, error.ErrorMessage);

        analytics.SendEvent($"liveops_sdk:blast:{what}", parameters);
    }
}
