namespace System.Runtime.CompilerServices;

/// <summary>The compiler wants this class for records; the old framework that generators run on lacks it.</summary>
static class IsExternalInit;
