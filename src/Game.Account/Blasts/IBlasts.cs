using Game.Account.Routes;
using Protos;

namespace Game.Account.Blasts;

/// <summary>Lets players take part in blasts.</summary>
[Routes("metagame.blastHandler")]
public interface IBlasts
{
    [ChangesNothing] Task<GetBlastsResponse> GetBlasts(GetBlastsArgs args);

    /// <summary>Pays for the present board.</summary>
    /// <returns>The picks that the player has then.</returns>
    Task<EnterBoardResponse> EnterBoard(EnterBoardArgs args);

    /// <summary>Uncovers a symbol.</summary>
    Task<BlastFlipSymbolAnswer> FlipSymbol(BlastFlipSymbolArgs args);

    Task<DefaultAnswer> ExitBoard(ExitBoardArgs args);
}
