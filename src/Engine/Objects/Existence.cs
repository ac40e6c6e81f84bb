using System.Diagnostics.CodeAnalysis;
using System.Runtime.CompilerServices;

namespace Engine;

public static class Existence
{
    /// <summary>The one presence test: false for nothing and for a destroyed object, also behind an interface.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static bool Exists<T>([NotNullWhen(true)] this T? subject) where T : class =>
        subject switch
        {
            null => false,
            EngineObject engineObject => !engineObject.IsDestroyed,
            _ => true,
        };
}
