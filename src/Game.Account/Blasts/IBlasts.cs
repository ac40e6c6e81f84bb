using Game.Account.Routes;
using Protos;

namespace Game.Account.Blasts;

/// <summary>The requests by which players play blasts.</summary>
[Routes("metagame.blastHandler")]
public interface IBlasts
{
    [ChangesNothing] Task<GetBlastsResponse> GetBlasts(GetBlastsArgs args);

    /// <summary>Pays for the current board.</summary>
    /// <returns>The player's picks afterwards.</returns>
    Task<EnterBoardResponse> EnterBoard(EnterBoardArgs args);

    /// <summary>Uncovers a symbol.</summary>
    Task<BlastFlipSymbolAnswer> FlipSymbol(BlastFlipSymbolArgs args);

    Task<DefaultAnswer> ExitBoard(ExitBoardArgs args);
}
