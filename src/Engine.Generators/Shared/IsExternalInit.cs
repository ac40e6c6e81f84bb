namespace System.Runtime.CompilerServices;

/// <summary>Needed to compile records for .NET Standard 2.0, the framework in which the compiler loads generators.</summary>
internal static class IsExternalInit;
